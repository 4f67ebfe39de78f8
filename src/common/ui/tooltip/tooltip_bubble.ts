export type TooltipSide = 'left' | 'right' | 'below';

const GAP_PX = 8;
/** Inline, because the bubble stands in the page itself, above everything else there. */
const STYLES = `all: initial; position: fixed; inset: auto; box-sizing: border-box; max-width: 240px; padding: 6px 10px; border-radius: 6px;
  background: #2c2c2e; color: #fff; font-size: 13px; line-height: 18px; pointer-events: none;`;

let bubble: HTMLElement | undefined;
let owner: HTMLElement | undefined;
let isFollowing = false;

/** Shows the tooltip of whatever the pointer or the keyboard has reached last. */
export function followTooltips(): void {
  if (isFollowing) return;
  isFollowing = true;
  for (const event of ['pointerover', 'focusin']) document.addEventListener(event, ({ target }) => show(target as Element), { passive: true });
  document.addEventListener('focusout', hide);
  // Focus scrolls its element into view, and its tooltip has to arrive with it.
  document.addEventListener('scroll', place, { passive: true, capture: true });
  document.addEventListener('keydown', ({ key }) => key === 'Escape' && hide());
}

export function forgetTooltip(element: Element): void {
  if (owner === element) hide();
}

function hide(): void {
  bubble?.remove();
  owner = undefined;
}

function show(target: Element): void {
  const element = target.closest?.<HTMLElement>('[data-ov-tooltip]') ?? undefined;
  if (element === owner) return;
  hide();
  if (!element) return;
  owner = element;
  bubble ??= document.createElement('div');
  // The element says the text itself, for those who don't see it.
  bubble.setAttribute('aria-hidden', 'true');
  bubble.style.cssText = STYLES;
  bubble.style.fontFamily = getComputedStyle(document.body).fontFamily;
  bubble.textContent = element.getAttribute('aria-description');
  bubble.popover = 'manual';
  document.body.append(bubble);
  bubble.showPopover?.();
  place();
}

/** The bubble stands on the wanted side as far as the window has room, and is out of sight with its owner. */
function place(): void {
  if (!owner || !bubble) return;
  const { left, right, top, bottom } = owner.getBoundingClientRect();
  const { offsetWidth: width, offsetHeight: height } = bubble;
  const side = owner.dataset['ovTooltip'] as TooltipSide;
  const beside = { left: left - width - GAP_PX, right: right + GAP_PX, below: NaN }[side];
  // A bubble that would lie over its owner goes below.
  const isBeside = beside >= GAP_PX && beside + width <= innerWidth - GAP_PX;
  const wanted = isBeside ? beside : (left + right - width) / 2;
  const y = isBeside ? (top + bottom - height) / 2 : bottom + GAP_PX;
  bubble.style.left = `${Math.max(GAP_PX, Math.min(wanted, innerWidth - width - GAP_PX))}px`;
  bubble.style.top = `${Math.max(GAP_PX, Math.min(y, innerHeight - height - GAP_PX))}px`;
  bubble.style.visibility = bottom < 0 || top > innerHeight ? 'hidden' : 'visible';
}
