import { Component, computed, input } from '@angular/core';
import { formatPrice } from '../../../../common/products/format_price';
import { holdOrderWhile } from '../../../../common/ordering/choose/open_forms';
import { type ShippingOption } from '../../../../common/ordering/choose/order_choices';
import { PARCEL_IS_GONE } from '../../../../common/ordering/choose/store_terms';
import { Choice } from '../../choice/choice';
import { CheckoutStepComponent, markup, type NextButtonState } from '../../step';
import { OrderNotesComponent } from '../notes/order_notes';

/** How fast a parcel travels, and for how much. */
@Component({
  selector: 'ov-shipping-method',
  imports: [Choice, OrderNotesComponent],
  template: `
    @if (shippingOptions(); as options) {
      @if (isAskedAgain()) {
        <p class="ov-shipping-text" role="status">{{ whyAskedAgain }}</p>
      }
      @for (option of options; track option.code) {
        <ov-choice [isChosen]="isSelected(option)" (chosen)="optionSelected()(option)">
          <span class="ov-shipping">
            <span>{{ option.pretty_name }}</span>
            <span>{{ price(option) }}</span>
          </span>
        </ov-choice>
      } @empty {
        @if (!hasValue()) {
          <p class="ov-shipping-text">No shipping options available.</p>
        }
      }
      <ov-order-notes [checkoutStatus]="checkoutStatus()" [notesAdded]="notesAdded()" />
    } @else {
      <p class="ov-shipping-text">loading shipping options...</p>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: 8px;
    }
    .ov-shipping {
      display: flex;
      gap: 16px;
      justify-content: space-between;
    }
    .ov-shipping-text {
      margin: 0;
    }
  `,
})
export class ShippingMethodComponent extends CheckoutStepComponent {
  /** Undefined until the first total has brought them. */
  readonly shippingOptions = input<readonly ShippingOption[]>();
  readonly optionSelected = input.required<(option: ShippingOption) => void>();
  readonly notesAdded = input.required<(note: string) => void>();

  private readonly chosen = computed(() => this.checkoutData().shipping_option);
  override readonly hasValue = computed(() => Boolean(this.chosen()?.code));
  override readonly canCheckout = computed(() => this.hasValue() || this.isAskedAgain() || !this.shippingOptions()?.length);
  protected readonly isAskedAgain = computed(() => this.chosen() === null);
  protected readonly whyAskedAgain = `${PARCEL_IS_GONE} Please choose another one.`;
  override readonly nextButtonState = computed<NextButtonState>(() => (this.hasValue() ? 'enabled' : 'disabled'));
  override readonly title = computed(() => {
    const chosen = this.chosen();
    if (chosen?.code) return markup`Shipping with <b>${chosen.pretty_name} (${formatPrice(chosen.amount)})</b>`;
    return this.shippingOptions() ? 'Select <b>shipping method</b>' : 'Loading shipping methods...';
  });

  constructor() {
    super();
    holdOrderWhile(this.isAskedAgain, this.whyAskedAgain);
  }

  protected isSelected({ code }: ShippingOption): boolean {
    return code === this.chosen()?.code;
  }

  protected price({ amount }: ShippingOption): string {
    return formatPrice(amount);
  }
}
