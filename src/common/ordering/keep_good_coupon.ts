/**
 * A link's coupon takes the place of the order's own one. The store may not know it, so the one before is kept until there is
 * a total with the new one:
 *
 *     choose(couponInPlaceOf(chosen, 'FROM_LINK'));
 *     keepGoodCoupon(totals, () => chosen, choose, text => messages.showError(text));
 */
import { effect, untracked } from '@angular/core';
import { API_ERROR } from '../../platform/client/api_response';
import { Refusal } from '../api/refusal';
import { isAboutCoupon } from './checkout_errors';
import { type OrderTotals } from './order_totals';

export interface Coupons {
  readonly coupon?: string | null | undefined;
  readonly couponBefore?: string | undefined;
}

export function couponInPlaceOf({ coupon, couponBefore }: Coupons, name: string): Coupons & { readonly coupon: string } {
  return { coupon: name, couponBefore: couponBefore ?? (coupon === name ? undefined : coupon || undefined) };
}

/** Needs an injection context. */
export function keepGoodCoupon(totals: Pick<OrderTotals, 'outcome'>, chosen: () => Coupons, choose: (coupons: Coupons) => void, tell: (text: string) => void) {
  effect(() => {
    const outcome = totals.outcome();
    const { coupon, couponBefore } = untracked(chosen);
    if (!outcome || !couponBefore) return;
    untracked(() => {
      if ('answer' in outcome) return outcome.answer && choose({ coupon, couponBefore: undefined });
      const { code, reasons } = new Refusal(outcome.failure);
      const needsMore = code === API_ERROR.couponMinimumNotReached;
      if (!needsMore && !isAboutCoupon(reasons.join(' '), coupon)) return;
      choose({ coupon: couponBefore, couponBefore: undefined });
      tell([`The coupon ${coupon} isn't valid for this order, which keeps ${couponBefore}.`, ...(needsMore ? reasons : [])].join(' '));
    });
  });
}
