import { fileURLToPath } from 'node:url';
import { serveFolder, type RunningServer, type StaticServerOptions } from '../static_server.ts';

/**
 * The site of a bar that sells its bottles: one page, as a site builder makes it, with none for sign-in, account, cart and
 * checkout. All of these open in panels at its edge.
 */
export function startCornerShop(options: Pick<StaticServerOptions, 'port' | 'host' | 'certificate' | 'replace'>): Promise<RunningServer> {
  return serveFolder({
    ...options,
    folder: fileURLToPath(new URL('.', import.meta.url)),
    // Cards lead to "/shop/product/5001/ransom-hollow-small-batch-bourbon", the mail for a new password to
    // "/reset-password?token=…". The page shows both above its shelves.
    handle(request) {
      if (/^\/(shop|reset-password)\b/.test(request.url ?? '')) request.url = '/';
      return Promise.resolve(false);
    },
  });
}
