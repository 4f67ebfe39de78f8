import { cents, dollars } from '../../../platform/cart/money';
import { type MerchantModel } from '../../../platform/records/merchant_model';
import { type OfferType } from '../../../platform/client/records';
import { type TipLevel } from './order_choices';

export const CASH_TIP = 'Cash tip';
export const CUSTOM_TIP = 'Custom tip';

/** What the merchant lets a shopper tip, each percentage with its amount. */
export function tipLevels(merchant: MerchantModel | undefined, subtotal: number): TipLevel[] {
  return [
    ...(merchant?.allowCashTip ? [{ key: CASH_TIP }] : []),
    ...(merchant?.tipLevels ?? []).map(percent => ({ key: `${percent}%`, amount: dollars(Math.round((cents(subtotal) * percent) / 100)).toFixed(2) })),
    ...(merchant?.allowCustomTip ? [{ key: CUSTOM_TIP, amount: 0 }] : []),
  ];
}

export function defaultTipKey(merchant: MerchantModel | undefined, offerType: OfferType | undefined): string | undefined {
  if (offerType === 'pick_up') return `${merchant?.defaultPickupTip}%`;
  return offerType === 'delivery' ? `${merchant?.defaultDeliveryTip}%` : undefined;
}

/** What was chosen, or at first what is usual at the store. A part of the order follows the order. */
export function tipOf(levels: readonly TipLevel[], chosen: TipLevel | undefined, usualKey: string | undefined): TipLevel | undefined {
  return chosen?.key === CUSTOM_TIP ? chosen : levels.find(({ key }) => key === (chosen?.key ?? usualKey));
}
