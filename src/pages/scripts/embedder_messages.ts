import { findEmbedder } from '../../platform/runtime/find_embedder';

/**
 * Tells the page that shows this one in a frame. Tokens travel this way, so nothing leaves when that page's
 * origin is unknown or not allowed.
 */
export function postToEmbedder(message: { key: string } & Record<string, unknown>): void {
  const { origin } = findEmbedder();
  if (origin) window.parent.postMessage(message, origin);
  else console.warn(`"${message.key}" was not sent: the site around this page is not among the allowed embedders, or its referrer policy hides its origin.`);
}
