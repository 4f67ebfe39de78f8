import { Component, input } from '@angular/core';
import { type TransactionOption } from '../../../../common/ordering/choose/order_choices';

/** What the store offers with an order, and what it costs. */
@Component({
  selector: 'ov-transaction-option-row',
  template: `
    <span class="ov-option-texts">
      <span class="ov-option-title" data-hook="transaction-option-title">{{ option().display_name }}{{ option().required ? '*' : '' }}</span>
      @if (option().subtitle) {
        <span class="ov-option-subtitle">{{ option().subtitle }}</span>
      }
    </span>
    <span data-hook="transaction-option-price">{{ option().display_fee }}</span>
  `,
  styles: `
    :host {
      display: flex;
      gap: 16px;
      align-items: center;
      justify-content: space-between;
    }
    .ov-option-title,
    .ov-option-subtitle {
      display: block;
    }
    .ov-option-title {
      font-weight: 600;
    }
    .ov-option-subtitle {
      color: var(--ov-text-quiet);
      font-size: 14px;
    }
  `,
})
export class TransactionOptionRowComponent {
  readonly option = input.required<TransactionOption>();
}
