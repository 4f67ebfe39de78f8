import { orvaliaWidget } from '../../../platform/runtime/orvalia_widget';

/** A cart that could not be loaded looks empty until it can. Elements in a frame can't tell the two apart. */
export function emptyCartText(text: string): string {
  const isUnknown = orvaliaWidget().cartManager?.getCart().isSavedCartUnknown;
  return isUnknown ? 'Your cart could not be loaded. Please check your connection.' : text;
}
