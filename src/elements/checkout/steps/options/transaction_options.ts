import { Component, computed, input } from '@angular/core';
import { type TransactionOption } from '../../../../common/ordering/choose/order_choices';
import { isTaken } from '../../../../common/ordering/choose/store_terms';
import { Choice } from '../../choice/choice';
import { CheckoutStepComponent } from '../../step';
import { TransactionOptionRowComponent } from './transaction_option_row';

/** What the store offers with an order. */
@Component({
  selector: 'ov-transaction-options',
  imports: [Choice, TransactionOptionRowComponent],
  template: `
    @for (option of options(); track option.key) {
      <ov-choice
        hook="transaction-option"
        [class.transaction-option-active]="isSelected(option)"
        [class.required-option]="option.required"
        [isChosen]="isSelected(option)"
        [isFixed]="option.required ?? false"
        (chosen)="optionToggled()(option)"
      >
        <ov-transaction-option-row [option]="option" />
      </ov-choice>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: 8px;
    }
  `,
})
export class TransactionOptionsComponent extends CheckoutStepComponent {
  readonly options = input.required<readonly TransactionOption[]>();
  readonly optionToggled = input.required<(option: TransactionOption) => void>();

  override readonly isOptional = true;
  override readonly hasValue = computed(() => this.options().some(option => this.isSelected(option)));
  override readonly title = computed(() => (this.options().some(({ required }) => required) ? 'More options * REQUIRED' : 'More options'));

  protected isSelected(option: TransactionOption): boolean {
    return isTaken(option, this.checkoutData());
  }
}
