import { openFrames } from '../../platform/runtime/iframes';
import { openLayer } from '../../platform/runtime/layers';
import { post } from '../../platform/runtime/messages';
import { isForOpener } from './second_press';

/** The page behind an open panel doesn't scroll. One mark for all panels: the last to open or close decides. */
export const PAGE_BEHIND_PANEL = 'wrapper-open';

/**
 * What lies over the merchant's page, be it a panel, a list or the cart under its icon, has the keyboard while it is open:
 *
 * 1. The focus goes into it, and Tab turns round at both of its ends. Screen readers hear that the page behind is covered.
 * 2. Escape closes it; on a phone, so does Back.
 * 3. The focus returns to what had it, unless the shopper has gone on elsewhere.
 */
export class Cover {
  /** Had the keyboard before. */
  private opener: Element | null = null;
  private readonly ends = makeEnds();
  private leaveToPage?: () => void;
  private close?: () => void;
  private isOpen = false;
  private openedAt = -Infinity;

  /** `name` tells screen readers what it is, unless it holds a frame with a name of its own. */
  constructor(
    private readonly element: HTMLElement,
    private readonly name?: string,
  ) {
    element.addEventListener('keydown', event => {
      if (event.key !== 'Escape' || event.defaultPrevented || !this.close) return;
      event.stopPropagation();
      this.close();
    });
  }

  /** Without `close` it stays until the shopper has answered. */
  open(close?: () => void): void {
    const { element, ends, name } = this;
    if (!this.isOpen) {
      this.opener = document.activeElement;
      this.leaveToPage = close && openLayer(close);
      this.openedAt = performance.now();
      const inside = openFrames().find(({ managed }) => managed?.frame && element.contains(managed.frame));
      if (inside) post('panelOpened', performance.timeOrigin + this.openedAt, false, inside.managed);
    }
    this.isOpen = true;
    this.close = close;
    const frame = element.querySelector('iframe');
    const nameOfFrame = frame?.getAttribute('aria-labelledby');
    element.setAttribute('role', 'dialog');
    element.setAttribute('aria-modal', 'true');
    if (nameOfFrame) element.setAttribute('aria-labelledby', nameOfFrame);
    else if (name) element.setAttribute('aria-label', name);
    element.prepend(ends[0]);
    element.append(ends[1]);
    // The frame may come later: then the keyboard waits in front of it.
    (frame ?? ends[1]).focus({ preventScroll: true });
  }

  /** The second press of a double click or tap was meant for what has opened it, and closes nothing. */
  isSecondPress(click: MouseEvent): boolean {
    return click.detail > 1 || isForOpener(click, this.openedAt);
  }

  /** Runs before it is hidden: the browser would take the focus away. */
  leave(): void {
    if (!this.isOpen) return;
    const { element, opener } = this;
    const { activeElement, body } = document;
    const isHere = activeElement === body || element.contains(activeElement);
    if (isHere && opener instanceof HTMLElement) opener.focus({ preventScroll: true });
    this.leaveToPage?.();
    this.isOpen = false;
    this.close = undefined;
    element.removeAttribute('aria-modal');
    // With prototype.js, which many old shops carry, only what stands in the page can be removed.
    for (const end of this.ends) if (end.parentNode) end.remove();
  }
}

/** They cover all of it, so that the ring of the one with the focus is around the whole. */
const END = 'position: absolute; inset: 0; z-index: 1; pointer-events: none;';
const RING = 'outline: 3px solid #1f1f1f; outline-offset: -3px; box-shadow: inset 0 0 0 5px #fff;';

/**
 * Stops for the Tab key before and behind the content. Each passes the keyboard to the other, from where it goes in again: the
 * page behind is covered.
 */
function makeEnds(): [HTMLElement, HTMLElement] {
  const make = () => Object.assign(document.createElement('span'), { className: 'orvalia-container-end', tabIndex: 0 });
  const [first, last] = [make(), make()];
  for (const [end, other] of [
    [first, last],
    [last, first],
  ] as const) {
    end.style.cssText = END;
    end.addEventListener('focus', ({ relatedTarget }) => {
      if (relatedTarget !== other) other.focus({ preventScroll: true });
      else if (end.matches(':focus-visible')) end.style.cssText = END + RING;
    });
    end.addEventListener('blur', () => (end.style.cssText = END));
  }
  return [first, last];
}
