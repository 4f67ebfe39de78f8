/**
 * For a link whose target also opens in place. Keeps the browser from following it, unless the shopper wants a tab or
 * window of its own.
 */
export function isPlainClick(event: MouseEvent): boolean {
  if (event.ctrlKey || event.metaKey || event.shiftKey || event.altKey) return false;
  event.preventDefault();
  event.stopPropagation();
  return true;
}
