import { Injectable } from '@angular/core';
import { setOptions } from '@googlemaps/js-api-loader';
import { settings } from '../../../../settings';

type Library = keyof google.maps.ImportLibraryMap;

const ALL_LIBRARIES: Library[] = ['maps', 'marker', 'places', 'geocoding', 'geometry'];

/** Loads the maps service's script, once per page however many ask for it. */
@Injectable({ providedIn: 'root' })
export class MapsAPILoader {
  /** Name the libraries that you need: an address field fetches no map. After a failure the next call tries again. */
  async load(libraries: Library[] = ALL_LIBRARIES): Promise<true> {
    await pageScript();
    if (!isOnPage()) {
      if (!settings.mapsBrowserKey) throw new Error('The settings hold no key for the maps service.');
      setOptions({ key: settings.mapsBrowserKey });
    }
    await Promise.all(libraries.map(library => google.maps.importLibrary(library)));
    return true;
  }
}

function isOnPage(): boolean {
  return typeof (window as { google?: { maps?: { importLibrary?: unknown } } }).google?.maps?.importLibrary === 'function';
}

/** Widget pages bring the script themselves. It is worth waiting for as long as the page still loads. */
async function pageScript(): Promise<void> {
  const script = document.querySelector(`script[src^="${settings.mapsScript}"]`);
  if (!script || isOnPage() || document.readyState === 'complete') return;
  await new Promise(resolve => {
    script.addEventListener('load', resolve);
    script.addEventListener('error', resolve);
  });
}
