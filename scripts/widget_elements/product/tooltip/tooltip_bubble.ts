export type TooltipSide = 'left' | 'right' | 'below';

const GAP_PX = 8;
/** Inline, because the bubble stands in the page itself, above everything else there. */
const STYLES = `all: initial; position: fixed; inset: auto; box-sizing: border-box; max-width: 240px; padding: 6px 10px; border-radius: 6px;
  background: #2c2c2e; color: #fff; font-size: 13px; line-height: 18px; pointer-events: none;`;

let bubble: HTMLElement | undefined;
let owner: HTMLElement | undefined;

export function showTooltip(element: HTMLElement, text: string, side: TooltipSide): void {
  bubble ??= document.createElement('div');
  // The element names the text itself, for those who don't see it.
  bubble.setAttribute('aria-hidden', 'true');
  bubble.style.cssText = STYLES;
  bubble.style.fontFamily = getComputedStyle(element).fontFamily;
  bubble.textContent = text;
  bubble.popover = 'manual';
  document.body.append(bubble);
  bubble.showPopover?.();
  owner = element;
  place(bubble, element.getBoundingClientRect(), side);
}

export function hideTooltip(element: HTMLElement): void {
  if (owner !== element) return;
  bubble?.remove();
  owner = undefined;
}

/** On the wanted side as far as the window has room. */
function place(element: HTMLElement, { left, right, top, bottom }: DOMRect, side: TooltipSide): void {
  const { offsetWidth: width, offsetHeight: height } = element;
  const isBeside = side !== 'below';
  const wanted = { left: left - width - GAP_PX, right: right + GAP_PX, below: (left + right - width) / 2 }[side];
  const y = isBeside ? (top + bottom - height) / 2 : bottom + GAP_PX;
  element.style.left = `${Math.max(GAP_PX, Math.min(wanted, innerWidth - width - GAP_PX))}px`;
  element.style.top = `${Math.max(GAP_PX, Math.min(y, innerHeight - height - GAP_PX))}px`;
}
