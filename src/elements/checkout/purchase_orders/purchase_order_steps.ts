import { Component, computed, input } from '@angular/core';
import { format } from 'date-fns';
import { Choice } from '../choice/choice';
import { CheckoutStepComponent, markup } from '../step';

/** Steps that tell what the distributor and the store have agreed on, and ask nothing. */
@Component({ selector: 'ov-distributor-address', template: '' })
export class DistributorAddressComponent extends CheckoutStepComponent {
  override readonly hasValue = computed(() => true);
  override readonly title = computed(() => {
    const address = this.checkoutStatus().customer.merchant?.address as { full_address?: string } | undefined;
    return markup`The order will be delivered to <b>${address?.full_address || 'N/A'}</b>`;
  });
}

@Component({ selector: 'ov-distributor-delivery-day', template: '' })
export class DistributorDeliveryDayComponent extends CheckoutStepComponent {
  override readonly hasValue = computed(() => true);
  override readonly title = computed(() => {
    const { delivery_date } = this.checkoutData();
    return markup`Expected delivery time: <b>${delivery_date ? format(delivery_date, 'PPPP') : 'N/A'}</b>`;
  });
}

@Component({ selector: 'ov-distributor-payment-terms', template: '' })
export class DistributorPaymentTermsComponent extends CheckoutStepComponent {
  readonly paymentTerms = input<string>();

  override readonly hasValue = computed(() => true);
  override readonly title = computed(() => markup`Payment terms: <b>${this.paymentTerms() || 'N/A'}</b>`);
}

/** Whether the distributor keeps the order until the store calls for it. */
@Component({
  selector: 'ov-bill-and-store-step',
  imports: [Choice],
  template: `
    <ov-choice [class.bill-and-store-toggle-active]="shouldStore()" [isChosen]="shouldStore()" (chosen)="putInStorageToggled()(!shouldStore())">
      Store this order
    </ov-choice>
  `,
})
export class BillAndStoreStepComponent extends CheckoutStepComponent {
  readonly putInStorageToggled = input.required<(shouldStore: boolean) => void>();

  protected readonly shouldStore = computed(() => Boolean(this.checkoutData().put_in_storage));
  override readonly hasValue = computed(() => true);
  override readonly title = computed(() => 'I would like this order to be stored for later. The items will available for delivery in the future.');
}
