import { settings } from '../../../settings';
import { isFramed, type Embedder } from './embedder';
import { isAmong } from './is_among';
import { onceInWindow } from '../window/window_store';

/** For the pages of the widget host, before anything else in them listens or speaks. */
export function findEmbedder(): Embedder {
  return onceInWindow('embedder', () => {
    const isAlone = !isFramed();
    const found: Embedder = { isAlone, origin: isAlone ? null : checkOrigin(readEmbedderOrigin()) };
    // The browser vouches for a message's origin, so the first one settles what could not be read from the page.
    window.addEventListener('message', ({ source, origin }) => {
      if (source === window.parent && found.origin === undefined) found.origin = checkOrigin(origin);
    });
    return found;
  });
}

export function readEmbedderOrigin(): string | undefined {
  const { ancestorOrigins } = window.location;
  if (ancestorOrigins?.length) return ancestorOrigins[0];
  try {
    return window.parent.location.origin;
  } catch {
    // The parent is of another origin, which only the referrer names.
  }
  const referrer = document.referrer && new URL(document.referrer).origin;
  // After a navigation inside the frame the referrer names this frame's own former page.
  return referrer && referrer !== window.origin ? referrer : undefined;
}

function checkOrigin(origin: string | undefined): string | null | undefined {
  return origin === undefined || isAllowedEmbedder(origin) ? origin : null;
}

export function isAllowedEmbedder(origin: string, allowed: readonly string[] = settings.allowedEmbedders): boolean {
  // Every sandboxed frame calls itself "null", also when this window does.
  return origin !== 'null' && (origin === window.origin || isAmong(allowed, origin));
}
