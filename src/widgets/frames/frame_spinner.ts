import { type WidgetName } from '../../common/widget/widget_contracts';

/** Their pages draw what the shopper came for long before they can be talked to. */
const SKETCHED: ReadonlySet<WidgetName> = new Set(['Cart', 'CustomerProfile', 'StoreFront', 'WineClub']);

/**
 * A frame is blank until its page has come with all its code. Meanwhile the spinner that the page draws first, see
 * common/ui/spinner.ts, turns in the middle of the frame. As a picture it needs no place of its own, and ends by itself where
 * the page never comes. What is returned ends it, too.
 */
export function spinIn(frame: HTMLIFrameElement, name: WidgetName): (() => void) | undefined {
  if (SKETCHED.has(name)) return undefined;
  const style = getComputedStyle(frame.parentElement!.parentElement!);
  const color = style.getPropertyValue('--ov-primary-alt') || style.color;
  const picture = `<svg xmlns="http://www.w3.org/2000/svg" width="32" height="32" fill="none" stroke-width="3.2">
    <circle cx="16" cy="16" r="14.4" stroke="${style.color}" stroke-opacity="0.22"/>
    <path d="M5.8 5.8a14.4 14.4 0 0 1 20.4 0" stroke="${color}">
      <animateTransform attributeName="transform" type="rotate" from="0 16 16" to="360 16 16" dur="0.9s" repeatCount="indefinite"/>
    </path>
    <set attributeName="opacity" to="0" begin="60s"/>
  </svg>`;
  frame.style.backgroundImage = `url("data:image/svg+xml,${encodeURIComponent(picture)}")`;
  frame.style.backgroundPosition = 'center';
  frame.style.backgroundRepeat = 'no-repeat';
  return () => void (frame.style.backgroundImage = '');
}
