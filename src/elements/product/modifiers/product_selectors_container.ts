import { Component, computed, input, output } from '@angular/core';
import { type ProductModifier } from '../../../platform/records/product_records';
import { fromJson } from '../../../common/ui/from_json';
import { MerchantColors } from '../../../common/ui/theme/merchant_colors';
import { selectorsOf } from './modifier_choice';
import { SingleSelectorComponent } from './single_selector';

const listFrom = (list: ProductModifier[] | string | null | undefined) => fromJson<ProductModifier[]>(list) ?? [];

/** Modifiers of which one in each group is taken, such as the colour of a ribbon. */
@Component({
  selector: 'ov-product-selectors-container',
  imports: [SingleSelectorComponent],
  hostDirectives: [MerchantColors],
  template: `
    @if (selectors().length > 0) {
      <span class="ov-primary-alt-color product-selectors-title">Select options *</span>
      @for (selector of selectors(); track selector.id) {
        <ov-single-selector
          [title]="selector.title"
          [options]="selector.options"
          [selectedModifiers]="selectedModifiers()"
          [selectorId]="selector.id"
          (optionSelected)="optionSelectedCallback.emit($event)"
        />
      }
    }
  `,
  styleUrl: '../look.css',
  styles: `
    :host {
      display: grid;
      gap: 8px;
      font-size: 14px;
      line-height: 20px;
    }
    :host:empty {
      display: none;
    }
    .product-selectors-title {
      font-weight: 600;
    }
  `,
})
export class ProductSelectorsContainerComponent {
  readonly modifiers = input([], { transform: listFrom });
  readonly selectedModifiers = input([], { transform: listFrom });
  readonly optionSelectedCallback = output<ProductModifier>();

  protected readonly selectors = computed(() => selectorsOf(this.modifiers().filter(({ selector_id }) => selector_id)));
}
