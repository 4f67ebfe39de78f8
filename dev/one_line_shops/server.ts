import { readFile } from 'node:fs/promises';
import { createWebServer } from '../certificate.ts';
import { listen, replaceAll, type RunningServer, type StaticServerOptions } from '../static_server.ts';

export type OneLineShop = 'storefront' | 'portfolio';

const PAGE = new URL('shop.html', import.meta.url);
const FOR_A_DISTRIBUTOR = [
  ['Hollow Oak', 'Northern Portfolio'],
  ['orvaliaWidget.Storefront', 'orvaliaWidget.Portfolio'],
  ["'one-line'", "'one-line-portfolio'"],
] as const;
const IN_THE_PAGE_ITSELF = [["'one-line'", "'one-line-inline'"]] as const;

/**
 * A merchant's site that is one empty page with one line, which makes a whole shop of it: a store's, or a distributor's. At
 * "/inline" the store's stands in the page itself and not in a frame. Wherever else a link leads, the same page shows what it names.
 */
export function startOneLineShop(
  shop: OneLineShop,
  { port, host, certificate, replace = new Map() }: Pick<StaticServerOptions, 'port' | 'host' | 'certificate' | 'replace'>,
): Promise<RunningServer> {
  const server = createWebServer(certificate, ({ url }, response) => {
    const own = shop === 'portfolio' ? FOR_A_DISTRIBUTOR : url?.startsWith('/inline') ? IN_THE_PAGE_ITSELF : [];
    readFile(PAGE, 'utf8').then(
      page => response.writeHead(200, { 'content-type': 'text/html; charset=utf-8' }).end(replaceAll(page, new Map([...replace, ...own]))),
      (error: unknown) => response.destroy(error as Error),
    );
  });
  return listen(server, port, host);
}
