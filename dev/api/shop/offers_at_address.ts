/** How a store gets a bottle to an address: brought, sent or kept for picking up, with the first hours that its checkout offers. */
import { addDays, format, isSameDay } from 'date-fns';
import { STATES, stateOfZipcode } from '../../states.ts';
import { type Merchant } from '../data/merchants.ts';
import { type Cents } from './money.ts';
import { deliveryWindows, isDelivering, pickupWindows, type TimeWindow } from './time_windows.ts';
import { DELIVERY_MINIMUM, deliveryFeeFor, money, SHIPPING_OPTIONS } from './totals.ts';
import { waysTo } from './ways_of_delivery.ts';

export function offersAt(merchant: Merchant, address: string, price: Cents, now = new Date()) {
  const state = stateIn(address);
  const ways = waysTo(merchant, { state });
  // A distributor's lorries cover every state that it sells in.
  const isBrought = merchant.merchant_type === 'distributor' || ways.delivery;
  const [ground] = SHIPPING_OPTIONS;
  const fee = deliveryFeeFor(price);
  return [
    state &&
      isBrought &&
      offer(
        'delivery',
        'Delivery',
        isDelivering(merchant, now) ? 'Right away' : firstOf(deliveryWindows(merchant, now), now),
        `${money(price)} + ${fee ? money(fee) : 'free'} delivery${price < DELIVERY_MINIMUM ? `, from ${money(DELIVERY_MINIMUM)} on` : ''}`,
      ),
    state && ways.shipping && offer('shipping', 'Shipping', 'In 3 to 5 days', `${money(price)} + $${ground!.amount} shipping`),
    ways.pick_up && offer('pick_up', 'Pick up', `${firstOf(pickupWindows(merchant, now), now)} at ${merchant.address.street_address}`, money(price)),
  ].filter(Boolean);
}

function offer(type: string, title: string, description_html: string, price_html: string) {
  return { type, type_html: `<b>${title}</b>`, description_html, price_html };
}

/** "Today between 2 pm and 4 pm" by the store's clock, which is this machine's. */
function firstOf([window]: TimeWindow[], now: Date): string {
  const [start, end] = [new Date(window!.start), new Date(window!.end)];
  const day = isSameDay(start, now) ? 'Today' : isSameDay(start, addDays(now, 1)) ? 'Tomorrow' : format(start, 'EEEE');
  return `${day} between ${format(start, 'h aaa')} and ${format(end, 'h aaa')}`;
}

function stateIn(address: string): string | undefined {
  const named = /, ([A-Z]{2})\b/.exec(address)?.[1];
  const zipcode = /\b\d{5}\b(?!.*\b\d{5}\b)/.exec(address)?.[0];
  return STATES.find(({ code }) => code === named)?.code ?? stateOfZipcode(zipcode ?? '')?.code;
}
