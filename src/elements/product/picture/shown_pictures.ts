import { windowState } from '../../../platform/window/window_store';

/** Addresses of pictures that the page has shown. The browser has them at hand, so no drawing has to stand in again. */
export const shownPictures = windowState('shown pictures', () => new Set<string>());
