import { findEmbedder } from '../../platform/runtime/find_embedder';
import { isKnownSite, readClaim } from '../../platform/runtime/known_site';

interface EmbedderMessage {
  key: string;
  [name: string]: unknown;
}

/** Whoever shows the page says whose site it is, see `known_site.ts`. Read at once: a page may clear its address. */
const claim = readClaim(new URLSearchParams(window.location.search));

/** Tells the page that shows this one in a frame, unless its origin is unknown or not allowed. */
export function postToEmbedder(message: EmbedderMessage): void {
  const { origin } = findEmbedder();
  if (origin) window.parent.postMessage(message, origin);
  else console.warn(`"${message.key}" was not sent: the site around this page is not among the allowed embedders, or its referrer policy hides its origin.`);
}

/** Whether it may hear what signs a shopper in, or pays for him. Without an origin nothing is sent anyway. */
export async function isEmbedderKnown(): Promise<boolean> {
  const { origin } = findEmbedder();
  return !origin || isKnownSite(origin, claim);
}

/** Where it must not have the token, it hears that the sign-in has failed. */
export async function postTokenToEmbedder(message: EmbedderMessage): Promise<void> {
  if (await isEmbedderKnown()) return postToEmbedder(message);
  postToEmbedder({ key: 'socialAuthError', provider: message['provider'], errorMsg: 'This site can’t sign you in this way. Please use your email.' });
}
