/**
 * Keeps the screen of a widget's page in plain parameters of the merchant's address, in place of the encoded hash that
 * `BaseWidget` writes. An entry of the browser's history holds the page's route; Back and Forward return to it.
 */
import { getSearchParams, setSearchParams } from '../../../web_platform/runtime/url_utilities';
import { type WidgetLocation } from '../../common/widget/widget_contracts';
import { type BaseWidget } from '../base_widget';

/** What a widget needs for it. */
type MirroredWidget = Pick<BaseWidget, 'lastLocationHash' | 'updateLocationHash' | 'widget_url_hash'> & {
  registerCall(name: 'widgetLocationChanged', handler: (report: WidgetLocation) => void): void;
};

/** Until `signal` ends it. `write` changes the parameters to those of the screen, and answers false when it has none. */
export function mirrorScreens(widget: MirroredWidget, signal: AbortSignal, write: (params: URLSearchParams, report: WidgetLocation) => boolean): void {
  widget.registerCall('widgetLocationChanged', report => {
    const { hash } = report.locationObj;
    if (hash === undefined || hash === widget.lastLocationHash) return;
    widget.lastLocationHash = hash;
    const params = getSearchParams();
    if (write(params, report)) setSearchParams(params.toString(), hash);
  });

  let address = currentPage();
  const follow = ({ state }: PopStateEvent) => {
    const isOwn = typeof state === 'string' && state.startsWith('#/');
    // A link to a place of the same page comes here as well, and means another screen of nobody.
    const isSamePage = address === currentPage();
    address = currentPage();
    if (!isOwn && isSamePage) return;
    const hash = isOwn ? state : widget.widget_url_hash;
    // The page reports this screen in a moment; that is no new entry.
    widget.lastLocationHash = hash;
    widget.updateLocationHash(hash);
  };
  window.addEventListener('popstate', follow, { signal });
}

const currentPage = () => window.location.pathname + window.location.search;
