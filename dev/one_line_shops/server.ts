import { readFile } from 'node:fs/promises';
import { createWebServer } from '../certificate.ts';
import { listen, replaceAll, type RunningServer, type StaticServerOptions } from '../static_server.ts';

export type OneLineShop = 'storefront' | 'portfolio';

const PAGE = new URL('shop.html', import.meta.url);
/** A distributor's shop leaves to the page: where customers find their cart, and where they sign in or open an account. */
const HEADER = `<header id="header"><h1><a href="/">Northgate Portfolio</a></h1> <a href="/profile">Your account</a> <span id="cart"></span></header>
  <script>
    addEventListener('OV_orvaliaWidgetReady', () => new orvaliaWidget.ShoppingCartIcon(document.getElementById('cart'), { webId: 'one-line-portfolio', currentMerchantId: 201 }), { once: true });
  </script>
  `;

const FOR_A_DISTRIBUTOR = [
  ['Hearth &amp; Vine', 'Northgate Portfolio'],
  ['orvaliaWidget.Storefront', 'orvaliaWidget.Portfolio'],
  ["'one-line'", "'one-line-portfolio'"],
  ['<main>', `${HEADER}<main>`],
] as const;
const ITS_ACCOUNT_PAGE = [...FOR_A_DISTRIBUTOR, ['orvaliaWidget.Portfolio', 'orvaliaWidget.ProfilePage'], ['id="shop"', 'id="shop" class="account"']] as const;
const IN_THE_PAGE_ITSELF = [["'one-line'", "'one-line-inline'"]] as const;

/**
 * A merchant's site that is one empty page with one line, which makes a whole shop of it: a store's, or a distributor's. At
 * "/inline" the store's stands in the page itself and not in a frame; the distributor's has a page "/profile". Wherever else a link leads, the same page shows what it names.
 */
export function startOneLineShop(
  shop: OneLineShop,
  { port, host, certificate, replace = new Map() }: Pick<StaticServerOptions, 'port' | 'host' | 'certificate' | 'replace'>,
): Promise<RunningServer> {
  const server = createWebServer(certificate, ({ url }, response) => {
    const own = replacements(shop, url ?? '/');
    readFile(PAGE, 'utf8').then(
      page => response.writeHead(200, { 'content-type': 'text/html; charset=utf-8' }).end(replaceAll(page, new Map([...replace, ...own]))),
      (error: unknown) => response.destroy(error as Error),
    );
  });
  return listen(server, port, host);
}

function replacements(shop: OneLineShop, url: string) {
  if (shop === 'portfolio') return url.startsWith('/profile') ? ITS_ACCOUNT_PAGE : FOR_A_DISTRIBUTOR;
  return url.startsWith('/inline') ? IN_THE_PAGE_ITSELF : [];
}
