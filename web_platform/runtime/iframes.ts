import { createElement, log } from './page_utilities';
import { orvaliaWidget } from './orvalia_widget';

/** A frame that takes part in the conversation between windows. */
export interface RegisteredFrame {
  window: Window;
  /** Origin of the address that the frame was loaded with. */
  origin: string;
  /** Its page may not have arrived yet. */
  isBlank?: boolean;
}

declare module './orvalia_widget' {
  interface OrvaliaWidget {
    Iframe?: typeof Iframe;
    /** This window's frames in the order of their injection. Entries stay when a frame leaves the page. */
    iframes?: RegisteredFrame[];
  }
}

// A frame that was just created needs a moment to set itself up.
const UPDATE_DELAY_MS = 500;

/** A page of the widget host in a frame of this window. */
export class ManagedFrame {
  frame?: HTMLIFrameElement;
  container?: HTMLElement;
  parent?: Element;

  constructor(readonly id: string) {}

  inject(parent: Element, src: string, noHide = false): void {
    const frame = createElement('iframe', this.id);
    frame.allow = 'geolocation';
    // The framed page answers only the page that its referrer names, whatever the merchant's own policy says.
    frame.referrerPolicy = 'origin';
    if (!noHide) frame.style.display = 'none';
    frame.src = src;

    const container = createElement('div', `${this.id}-container`);
    container.append(frame);
    Object.assign(this, { frame, container, parent });
    parent.append(container);

    const { origin } = new URL(src, window.location.href);
    if (frame.contentWindow) registeredFrames().push({ window: frame.contentWindow, origin, isBlank: true });
    log(`iframe injected successfully to:${parent.tagName} with source: ${src}`);
  }

  /** Shows another address without an entry in the browser's history; Back would otherwise alternate between the last two. */
  updateUrl(url: string): void {
    setTimeout(() => this.frame?.contentWindow?.location.replace(url), UPDATE_DELAY_MS);
  }
}

/** Pages call it with and without `new`. */
export function Iframe(id: string): ManagedFrame {
  return new ManagedFrame(id);
}

function registeredFrames(): RegisteredFrame[] {
  return (orvaliaWidget().iframes ??= []);
}

export function installIframes(): void {
  registeredFrames();
  orvaliaWidget().Iframe = Iframe;
}
