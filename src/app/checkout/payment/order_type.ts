import { Component, computed, input, output } from '@angular/core';
import { type CartOfferType } from '../../../platform/cart/cart_records';
import { offerType } from '../../../common/filters/text_filters';
import { titleCase } from '../../../common/texts/option_texts';
import { VisibleName } from '../../../common/ui/visible_name';

/** How the order gets to the shopper. Where there is no choice, it says so. */
@Component({
  selector: 'ov-order-type',
  imports: [VisibleName],
  template: `
    @if (options().length > 1) {
      <h2 class="ov-order-type-title" id="ov-order-type-title">Order Type</h2>
      <div class="ov-order-types" role="group" aria-labelledby="ov-order-type-title">
        @for (option of options(); track option) {
          <button
            type="button"
            class="ov-order-type"
            [attr.aria-label]="'Select order type ' + option"
            [attr.aria-pressed]="option === selection()"
            (click)="selected.emit(option)"
          >
            <span ovVisibleName keepsLabel>{{ name(option) }}</span>
          </button>
        }
      </div>
    } @else if (only()) {
      <p class="ov-order-type-only">Let's complete your {{ only() }} order</p>
    }
  `,
  styles: `
    :host {
      display: block;
    }
    .ov-order-type-title {
      margin: 0 0 8px;
      font-size: 16px;
      line-height: 24px;
      font-weight: 600;
    }
    .ov-order-types {
      display: grid;
      grid-auto-columns: 1fr;
      grid-auto-flow: column;
      gap: 4px;
      padding: 4px;
      border-radius: 12px;
      background: color-mix(in srgb, var(--ov-text) 7%, transparent);
    }
    .ov-order-type {
      min-width: 0;
      min-height: 44px;
      padding: 4px;
      border-radius: 9px;
      font-size: 15px;
      font-weight: 600;
    }
    .ov-order-type[aria-pressed='true'] {
      background: var(--ov-action);
      color: var(--ov-on-action);
    }
    .ov-order-type:focus-visible {
      outline: 2px solid var(--ov-action-text);
      outline-offset: 2px;
    }
    .ov-order-type-only {
      margin: 0;
      font-weight: 600;
    }
  `,
})
export class OrderType {
  readonly options = input.required<readonly CartOfferType[]>();
  readonly selection = input.required<CartOfferType>();
  readonly selected = output<CartOfferType>();

  protected readonly only = computed(() => this.options()[0] && offerType(this.options()[0]));
  protected readonly name = (option: CartOfferType) => titleCase(offerType(option) ?? '');
}
