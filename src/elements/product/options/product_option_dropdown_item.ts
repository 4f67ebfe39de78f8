import { Component, computed, input } from '@angular/core';
import { type ProductOption } from '../../../platform/records/product_records';
import { formatPrice } from '../../../common/products/format_price';
import { OptionParamFilterPipe } from './option_param_filter_pipe';

/** What tells one option from the next, in the order of the columns. */
const PARAMETERS = [
  { key: 'size', caption: 'Size' },
  { key: 'vintage', caption: 'Vintage' },
  { key: 'combo_pack', caption: 'Combo Pack' },
];

/** One option on one line: its price and its parameters, each in a column of its own. */
@Component({
  selector: 'ov-product-option-dropdown-item',
  imports: [OptionParamFilterPipe],
  template: `
    <span [class]="isUnderDiscount() ? 'option-cell under-discount' : 'option-cell'">
      @if (isUnderDiscount()) {
        <s class="option-title option-discount-text">{{ originalPrice() }}</s>
      }
      <span [class]="isUnderDiscount() ? 'option-description' : 'option-description no-discount'">{{ price() }}</span>
    </span>
    @for (parameter of parameters; track parameter.key) {
      @let value = option() | optionParamFilter: parameter.key;
      <span class="option-cell">
        @if (value) {
          <span class="option-title">{{ parameter.caption }}</span>
        }
        <span class="option-description">{{ value }}</span>
      </span>
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: repeat(4, minmax(0, auto));
      justify-content: start;
      gap: 16px;
      font-size: 14px;
      line-height: 20px;
      text-align: start;
    }
    .option-cell {
      display: grid;
      align-content: end;
    }
    .option-cell:not(:has(.option-description:not(:empty))) {
      display: none;
    }
    .option-title {
      font-size: 12px;
      line-height: 16px;
      opacity: 0.72;
    }
    .option-description {
      font-variant-numeric: lining-nums tabular-nums;
    }
  `,
})
export class ProductOptionDropdownItemComponent {
  readonly option = input<ProductOption>();

  protected readonly parameters = PARAMETERS;
  protected readonly price = computed(() => (Number(this.option()?.price) ? formatPrice(this.option()!.price) : ''));
  protected readonly originalPrice = computed(() => formatPrice(this.option()?.original_price));
  protected readonly isUnderDiscount = computed(() => Number(this.option()?.original_price ?? 0) > Number(this.option()?.price ?? 0));
}
