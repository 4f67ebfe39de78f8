import { Component, computed, inject, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatSlideToggle, type MatSlideToggleChange } from '@angular/material/slide-toggle';
import { mdiCheckCircleOutline, mdiGiftOutline, mdiHelpCircleOutline, mdiInvoiceTextOutline, mdiProgressClock, mdiTrashCanOutline } from '@mdi/js';
import { type PaymentMethod } from '../../../../web_platform/records/payment_method';
import { CustomerManager } from '../../../common/customer/customer_manager';
import { Icon } from '../../../common/ui/icon/icon';
import { RowOperation } from '../../../common/lists/row_operation';

/** A saved card, wallet or bank account. */
@Component({
  selector: 'ov-profile-page-payment-method-item',
  imports: [Icon, MatButton, MatSlideToggle],
  templateUrl: './payment_method_item.html',
  styleUrl: './payment_method_item.css',
})
export class ProfilePagePaymentMethodItemComponent extends RowOperation<PaymentMethod[]> {
  protected readonly customers = inject(CustomerManager);

  readonly method = input<PaymentMethod>();

  protected readonly icons = { mdiGiftOutline, mdiInvoiceTextOutline, mdiTrashCanOutline };
  protected readonly status = computed(() => {
    if (this.method()?.isPendingVerification) return { icon: mdiProgressClock, text: 'Pending' };
    return this.method()?.isVerified ? { icon: mdiCheckCircleOutline, text: 'Verified' } : { icon: mdiHelpCircleOutline, text: 'Not verified' };
  });

  protected async makeDefault({ source }: MatSlideToggleChange): Promise<void> {
    await this.run(this.customers.setDefaultPaymentMethod(this.method()!));
    // A refused card stays what it was, and so does its switch.
    source.checked = !!this.method()?.default;
  }
}
