import { Refusal } from '../call.ts';
import { type Merchant } from '../data/merchants.ts';
import { number, record, text, type Fields } from '../fields.ts';
import { deliveryWindows, pickupWindows } from './time_windows.ts';

/** The day from which on a shopper may name any; the store calls when it doesn't suit. */
const ANY_DAY_FROM = 7;

/** What each way of getting an order needs, and what belongs to another way. */
export function refuseUnfitOrder(merchant: Merchant, order: Fields, address: Fields, phone: string): void {
  const way = text(order['offer_type']);
  if (way !== 'purchase_order' && !phone) throw new Refusal('missingParameter', 'Whom can we call?', ['phone_number is missing']);
  if (['delivery', 'shipping'].includes(way) && !text(address['street_address']) && !text(address['full_address']))
    throw new Refusal('missingParameter', 'Where should it go?', ["Couldn't retrieve the customer address"]);
  if (way === 'shipping' && number(order['tip']) > 0) throw new Refusal('invalidParameter', 'A parcel service takes no tip.');

  const windows = {
    delivery_window: way === 'delivery' ? deliveryWindows(merchant) : [],
    pickup_window: way === 'pick_up' ? pickupWindows(merchant) : [],
  };
  for (const [name, offered] of Object.entries(windows)) {
    if (!(name in order) || way === 'purchase_order') continue;
    const { start, end } = record(order[name]);
    const isFarAhead = offered.length > 0 && Date.parse(text(start)) > new Date().setHours(24 * ANY_DAY_FROM, 0, 0, 0);
    if (!isFarAhead && !offered.some(window => window.start === start && window.end === end))
      throw new Refusal('noDeliveryAttThisTime', `${merchant.name} can't do that at this time. Please choose another one.`);
  }
}
