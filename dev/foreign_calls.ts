import { type IncomingHttpHeaders, type IncomingMessage } from 'node:http';

const READS = ['GET', 'HEAD', 'OPTIONS'];

/**
 * Whether a page that isn't ours wants to change something. Any page can hold a form that sends itself to a shop, and the
 * browser adds the shopper's cookie. It says where the form stood, too. What comes without an origin comes from no page.
 */
export function isForeignChange({ method = '', headers }: IncomingMessage, isOurs: (origin: string) => boolean): boolean {
  const { upgrade } = headers;
  // A socket is opened with a read, and changes things later.
  return isForeign(headers, isOurs) && (!READS.includes(method) || upgrade !== undefined);
}

/** Whether another site's page has sent it. */
export const isForeign = ({ origin }: IncomingHttpHeaders, isOurs: (origin: string) => boolean): boolean => origin !== undefined && !isOurs(origin);
