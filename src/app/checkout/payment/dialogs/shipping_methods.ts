import { Component, input, output } from '@angular/core';
import { type ShippingOption } from '../../../../common/ordering/choose/order_choices';
import { shippingText } from '../shipping_text';

@Component({
  selector: 'ov-shipping-methods',
  template: `
    <div class="ov-rows">
      @for (option of options(); track option.code) {
        <button type="button" class="ov-row" [attr.aria-pressed]="option.code === chosen()" (click)="closed.emit(option)">{{ text(option) }}</button>
      }
    </div>
  `,
  styleUrl: '../payment_rows.css',
  styles: `
    .ov-row[aria-pressed='true'] {
      background: var(--ov-action-tint);
      font-weight: 600;
    }
  `,
})
export class ShippingMethods {
  readonly options = input.required<readonly ShippingOption[]>();
  readonly chosen = input<string>();
  readonly closed = output<ShippingOption>();
  protected readonly text = shippingText;
}
