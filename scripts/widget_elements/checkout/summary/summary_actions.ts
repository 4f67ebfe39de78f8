/*
 * Offers a coupon code, a gift card and, where the checkout allows it, store credit. Coupon and
 * credit go straight to the checkout service, which also holds their state and the coupon's error.
 * Only redeeming a gift card is followed here, with one signal for the running request and one for
 * its answer, both passed down to the gift card field.
 */
import { Component, input, signal } from '@angular/core';
import { failureText } from '../../core/api/failure_text';
import { showToast } from '../../../common/toasts/page_toast';
import { type CheckoutService } from '../checkout_service';
import { Choice } from '../choice/choice';
import { CouponCodeComponent } from './coupon_code';
import { RedeemGiftCardComponent } from './redeem_gift_card';

/** What makes the order cheaper. */
@Component({
  selector: 'ov-summary-actions',
  imports: [Choice, CouponCodeComponent, RedeemGiftCardComponent],
  template: `
    <ov-coupon-code
      [currentCode]="checkoutService().checkoutData().coupon"
      [errorMessage]="checkoutService().error()?.message"
      (couponAdded)="checkoutService().setCouponCode($event)"
    />
    <ov-redeem-gift-card [loading]="isRedeeming()" [resp]="redeemed()" (giftCardRedeemed)="redeem($event)" />
    @if (checkoutService().shouldEnableStoreCredit()) {
      <ov-choice
        [class.store-credit-active]="isUsingStoreCredit()"
        [label]="'Click to ' + (isUsingStoreCredit() ? 'deactivate' : 'apply') + ' your store credit'"
        [isChosen]="isUsingStoreCredit()"
        (chosen)="checkoutService().toggleStoreCredit()"
      >
        Use Store Credit
      </ov-choice>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: 12px;
    }
  `,
})
export class SummaryActionsComponent {
  readonly checkoutService = input.required<CheckoutService>();

  protected readonly isRedeeming = signal(false);
  /**
   * The last answer as text, undefined before the first. A failed attempt leaves it as it was.
   */
  protected readonly redeemed = signal<string | undefined>(undefined);

  protected isUsingStoreCredit(): boolean {
    return Boolean(this.checkoutService().checkoutData().store_credit);
  }

  protected async redeem(code: string): Promise<void> {
    this.isRedeeming.set(true);
    try {
      this.redeemed.set(String(await this.checkoutService().redeemGiftCard(code)));
    } catch (reason) {
      // A refusal ends here as a toast, so the promise of redeem() does not reject for it.
      showToast(failureText(reason), { isError: true });
    } finally {
      // Runs after success and failure alike; otherwise a refused code would leave the field
      // loading.
      this.isRedeeming.set(false);
    }
  }
}
