/** How a store gets a bottle to an address: brought, sent or kept for picking up. */
import { type Merchant } from '../data/merchants.ts';
import { type Cents } from './money.ts';
import { money } from './totals.ts';

/** States by the first digits of their zip codes, for addresses that name no state. */
const ZIP_CODES: [state: string, from: number, to: number][] = [
  ['CT', 60, 69],
  ['NJ', 70, 89],
  ['NY', 100, 149],
  ['CA', 900, 961],
];

export function offersAt(merchant: Merchant, address: string, price: Cents) {
  const state = stateOf(address);
  const { locations } = merchant['shipping_information'] as { locations: { state: string }[] };
  // A distributor's lorries cover every state that it sells in.
  const isBrought = merchant.merchant_type === 'distributor' ? state !== undefined : state === merchant.address.state;
  return [
    merchant.delivery && isBrought && offer('delivery', 'Delivery', 'Today between 2 and 4 pm', `${money(price)} + $7.50 delivery`),
    merchant.shipping &&
      locations.some(location => location.state === state) &&
      offer('shipping', 'Shipping', 'In 3 to 5 days', `${money(price)} + $14.95 shipping`),
    merchant.pickup && offer('pick_up', 'Pick up', `Ready in one hour at ${merchant.address.street_address}`, money(price)),
  ].filter(Boolean);
}

function offer(type: string, title: string, description_html: string, price_html: string) {
  return { type, type_html: `<b>${title}</b>`, description_html, price_html };
}

function stateOf(address: string): string | undefined {
  const named = /, ([A-Z]{2})\b/.exec(address)?.[1];
  const zip = Number(/\b(\d{3})\d{2}\b(?!.*\b\d{5}\b)/.exec(address)?.[1]);
  return named ?? ZIP_CODES.find(([, from, to]) => zip >= from && zip <= to)?.[0];
}
