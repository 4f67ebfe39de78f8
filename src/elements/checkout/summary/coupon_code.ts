import { Component, computed, input, linkedSignal, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { mdiCheck, mdiClose } from '@mdi/js';
import { isAboutCoupon, UNAPPLIED_COUPON } from '../../../common/ordering/place/checkout_errors';
import { holdOrderWhile } from '../../../common/ordering/choose/open_forms';
import { Icon } from '../../../common/ui/icon/icon';

/** Applies one coupon, and takes it off again. */
@Component({
  selector: 'ov-coupon-code',
  imports: [Icon, MatButton],
  template: `
    <form class="ov-code" (submit)="$event.preventDefault(); apply()">
      <span class="ov-code-frame" [class.ov-primary-alt-color]="isCouponValid()" [class.invalid-coupon]="isCouponInvalid()">
        <input
          #field
          class="ov-code-field"
          name="coupon"
          autocomplete="off"
          autocapitalize="characters"
          autocorrect="off"
          placeholder="Enter promo code"
          aria-label="enter promo code"
          [class.ov-primary-alt-color]="isCouponValid()"
          [value]="couponCode()"
          [disabled]="!!currentCode()"
          [attr.tabindex]="currentCode() ? -1 : null"
          [attr.aria-invalid]="isCouponInvalid() || null"
          (input)="couponCode.set(field.value)"
        />
        @if (isCouponValid()) {
          <ov-icon [path]="icons.mdiCheck" />
        } @else if (isCouponInvalid()) {
          <ov-icon [path]="icons.mdiClose" />
        }
      </span>
      @if (currentCode()) {
        <button type="button" matButton="outlined" class="ov-code-button" (click)="clear()">Clear</button>
      } @else {
        <button type="submit" matButton="outlined" class="ov-code-button" aria-label="Apply coupon" [disabled]="!couponCode()">Apply</button>
      }
    </form>
  `,
  styleUrl: './code_field.css',
})
export class CouponCodeComponent {
  readonly currentCode = input<string | null>();
  readonly errorMessage = input<string>();
  readonly couponAdded = output<string | null>();

  protected readonly icons = { mdiCheck, mdiClose };
  protected readonly couponCode = linkedSignal(() => this.currentCode() ?? '');
  protected readonly isCouponValid = computed(() => Boolean(this.currentCode()) && !this.errorMessage());
  protected readonly isCouponInvalid = computed(() => isAboutCoupon(this.errorMessage(), this.currentCode()));

  constructor() {
    holdOrderWhile(() => !this.currentCode() && this.couponCode().trim() !== '', UNAPPLIED_COUPON);
  }

  protected apply(): void {
    const code = this.couponCode().trim();
    if (code) this.couponAdded.emit(code);
  }

  protected clear(): void {
    this.couponAdded.emit(null);
  }
}
