/** What the merchant's page says about itself in `<meta name="orvalia-object" content="{…}">`. */
import { orvaliaWidget } from './orvalia_widget';
import { asPromise, isObjectEmpty, log } from './page_utilities';
import { callRemote } from './remote_calls';

type PageMetaData = Record<string, unknown>;

interface OldMetaData extends PageMetaData {
  products?: { name?: string }[];
}

const OLD_SECTIONS = ['products', 'producers', 'sideBar', 'relatedProducts', 'noShow'];

export function _isOldMetaDataFormat(metaData: PageMetaData): boolean {
  return OLD_SECTIONS.some(section => metaData[section]);
}

export function _parseOldMetaDataFormat({ products }: OldMetaData): { names: string[] } | undefined {
  if (!products?.length) return undefined;
  const names = products.flatMap(({ name }) => name || []);
  if (!names.length) return undefined;
  log('Processed an old metadata format:', { names });
  return { names };
}

/** Never fails: an unreadable tag gives {error, raw}. */
export function getPageMetaData(): PageMetaData {
  const tag = document.getElementsByName('orvalia-object')[0] as HTMLMetaElement | undefined;
  try {
    let metaData = JSON.parse(tag!.content);
    if (_isOldMetaDataFormat(metaData)) {
      log('This is an old metadata format.');
      metaData = _parseOldMetaDataFormat(metaData);
    }
    log('Got page metadata:', tag);
    return metaData || {};
  } catch (error) {
    log('Failed parsing metadata:', error);
    return { error: (error as Error).message, ...(tag && { raw: tag.content }) };
  }
}

/** What the server keeps for the address. */
export function getWidgetInputData(url: string): Promise<unknown> {
  return callRemote('getWidgetInputData', url);
}

export function getMetaData(url: string): Promise<unknown> {
  const metaData = getPageMetaData();
  return isObjectEmpty(metaData) || metaData['error'] ? getWidgetInputData(url) : asPromise(metaData);
}

export const metadata = { getPageMetaData, getWidgetInputData, getMetaData, _isOldMetaDataFormat, _parseOldMetaDataFormat };

declare module './orvalia_widget' {
  interface OrvaliaWidget {
    /** Only the merchant's page has it. */
    metadata?: typeof metadata;
  }
}

export function installMetadata(): void {
  orvaliaWidget().metadata = metadata;
}
