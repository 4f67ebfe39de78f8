import { Injectable } from '@angular/core';
import { parameterPattern } from '../../platform/runtime/parameter_pattern';
import { getCurrentURL, getLocationHash, getUrlParams, setLocationHash } from '../../platform/runtime/url_utilities';

/** The old value, if there is one. The end keeps "filter" from matching "filter_params". */
const VALUE_OR_END = '(?:=[^&?]*|(?![\\w=-]))';

/** Keeps an element's state in the page's address, so that it survives a reload and can be linked. */
@Injectable({ providedIn: 'root' })
export class WidgetWrapperService {
  /** Writes the record's member of that name. Only a parameter that the address already holds is written: the page owns its hash. */
  setLocationHashParam(key: string, record: Record<string, unknown>): void {
    try {
      const value = encodeURIComponent(JSON.stringify(record[key])).replace('%3A', ':');
      const hash = getLocationHash();
      const written = hash.replace(parameterPattern(key, VALUE_OR_END), () => `?${key}=${value}`);
      if (written !== hash) setLocationHash(written || '!');
    } catch {
      // A value that cannot be written leaves the address as it is.
    }
  }

  /** The parameters of the address that were written here; others, such as a campaign's, are no JSON. */
  getParamsFromUrl(): Record<string, unknown> {
    const parameters = Object.entries(getUrlParams(getCurrentURL()));
    return Object.fromEntries(parameters.flatMap(([key, value]) => readParameter(value).map(record => [key, record])));
  }
}

/** Empty when it can't be read. */
function readParameter(value: string | null): unknown[] {
  try {
    return value === null ? [] : [JSON.parse(decodeURIComponent(value)) as unknown];
  } catch {
    return [];
  }
}
