import { cents, dollars } from '../../../platform/cart/money';
import { type ClubAddon, type WineClubModel } from '../../../platform/records/wine_club_model';
import { type OfferType } from '../../../platform/client/records';
import { type OrderChoices, type PriceRow } from '../../../common/ordering/choose/order_choices';

const FEE_TITLES: Partial<Record<OfferType, string>> = { delivery: 'Delivery Fee', shipping: 'Shipping Fee' };

/** What one cycle of a club costs, worked out from the club's own record. */
export function clubPriceRows(club: WineClubModel, offerType: OfferType, { addons = [] }: Pick<OrderChoices, 'addons'>): PriceRow[] {
  const feeTitle = FEE_TITLES[offerType];
  const fee = { delivery: club.deliveryFee, shipping: club.shippingFee, pick_up: undefined, purchase_order: undefined }[offerType];
  const paid = [club, ...(fee ? [fee] : []), ...addons];
  // Plans and fees have rows of their own, if the member takes them.
  const always = club.getActiveAddons().filter(addon => !addon.is_selectable && addon !== club.shippingFee);
  return [
    { title: 'Subtotal', value: amount(club.amount) },
    ...always.map(addon => ({ title: titleOf(addon), value: `$${addon.total_amount}` })),
    ...addons.map(addon => ({ title: titleOf(addon), value: amount(addon.subtotal_amount) })),
    { title: 'Tax Amount', value: amount(sumOf(paid, 'tax_amount')) },
    ...(feeTitle ? [{ title: feeTitle, value: amount(fee?.subtotal_amount) }] : []),
    { title: 'Total', value: `$${sumOf(paid, 'total_amount').toFixed(2)}` },
  ];
}

function titleOf({ description = '' }: ClubAddon): string {
  return description;
}

/** `40.00` -> `$40`. */
function amount(value: string | number | undefined): string {
  return `$${Number(value) || 0}`;
}

function sumOf(paid: readonly { readonly tax_amount?: string; readonly total_amount?: string }[], field: 'tax_amount' | 'total_amount'): number {
  return dollars(paid.reduce((sum, entry) => sum + cents(entry[field]), 0));
}
