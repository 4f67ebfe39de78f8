import { draw } from '../../../common/ui/draw';

/** Minus, how many, plus. */
export function sketchQuantity(count: number): HTMLElement {
  const button = (text: string, label: string) => draw('button', 'ov-quantity-button', [text], { type: 'button', 'aria-label': label });
  return draw('ov-quantity-controller', '', [
    draw('div', 'ov-quantity', [
      draw('div', 'ov-quantity-row', [button('-', 'Decrease quantity'), draw('span', 'ov-quantity-count', [String(count)]), button('+', 'Increase quantity')]),
    ]),
  ]);
}
