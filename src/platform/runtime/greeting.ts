import { findEmbedder } from './find_embedder';
import { onceInWindow } from '../window/window_store';

/** What the page around has said before this window's scripts could listen. */
interface EarlyMessages {
  readonly kept: MessageEvent[];
  stopKeeping(): void;
}

/**
 * Tells the merchant's page that its inner frame is there. The frame's page says so with its first line, while the API
 * client is still being read; the page answers meanwhile, and whatever it says is kept.
 */
export function greetEmbedder(): EarlyMessages {
  return onceInWindow('greeting', () => {
    const kept: MessageEvent[] = [];
    const keep = (event: MessageEvent) => void kept.push(event);
    window.addEventListener('message', keep);
    const { origin } = findEmbedder();
    // Tells nothing but that somebody is there, so it may go to an embedder whose origin the browser hides.
    if (origin !== null) window.parent.postMessage({ type: 'orvalia:innerIsReady_request', data: {} }, origin ?? '*');
    return { kept, stopKeeping: () => window.removeEventListener('message', keep) };
  });
}
