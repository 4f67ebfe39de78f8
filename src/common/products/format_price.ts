import { cents } from '../../platform/cart/money';

/** `1234.5` -> `$1,234.50`, and nothing for an amount that nobody knows. Written out, because the browser's own formatter takes as long to start as a card to draw. */
export function formatPrice(amount: number | string | null | undefined): string {
  if (Number.isNaN(Number.parseFloat(String(amount)))) return '';
  const sum = cents(amount);
  const [dollars, rest] = (Math.abs(sum) / 100).toFixed(2).split('.') as [string, string];
  return `${sum < 0 ? '-' : ''}$${dollars.replace(/\B(?=(\d{3})+$)/g, ',')}.${rest}`;
}
