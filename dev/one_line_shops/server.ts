import { fileURLToPath } from 'node:url';
import { serveFolder, type RunningServer, type StaticServerOptions } from '../static_server.ts';

export type OneLineShop = 'storefront' | 'portfolio';

const CART_ICON =
  "addEventListener('OV_orvaliaWidgetReady', () => new orvaliaWidget.ShoppingCartIcon(document.getElementById('cart'), { webId, currentMerchantId: 201 }), { once: true });";

const FOR_A_DISTRIBUTOR = [
  ['Hollow Oak', 'Northern Portfolio'],
  ['orvaliaWidget.Storefront', 'orvaliaWidget.Portfolio'],
  ["'one-line'", "'one-line-portfolio'"],
  // Its shop has no button for the cart.
  ['<div id="shop">', '<div id="cart"></div>\n  <div id="shop">'],
  ['<script>\n    const webId', `<script>\n    ${CART_ICON}\n    const webId`],
] as const;

/**
 * A merchant's site that is one empty page with one line, which makes a whole shop of it: a store's, or a distributor's. At
 * "/inline" the store's stands in the page itself and not in a frame.
 */
export function startOneLineShop(shop: OneLineShop, options: Pick<StaticServerOptions, 'port' | 'certificate' | 'replace'>): Promise<RunningServer> {
  return serveFolder({
    ...options,
    replace: new Map([...(options.replace ?? []), ...(shop === 'portfolio' ? FOR_A_DISTRIBUTOR : [])]),
    folder: fileURLToPath(new URL('.', import.meta.url)),
    handle(request) {
      // Wherever a link leads, the same page shows what it names.
      request.url = '/shop.html';
      return Promise.resolve(false);
    },
  });
}
