import { Component, computed, input } from '@angular/core';
import { buildDescriptors } from '../../../common/ordering/price/build_descriptors';
import { type Receipt } from '../../../common/ordering/look_for/receipt';
import { PriceDescriptorsComponent } from '../totals/price_descriptors';

/** What was bought without a cart, such as tickets, and how it was paid. */
@Component({
  selector: 'ov-bought-things',
  imports: [PriceDescriptorsComponent],
  template: `
    <p class="ov-bought" data-hook="bought-things">
      @for (line of receipt().lines; track $index) {
        <span [class.ov-bought-name]="$first">{{ line }}</span>
      }
      @if (receipt().recipient; as recipient) {
        <span>It's a gift for {{ recipient }}</span>
      }
      @if (receipt().payment; as payment) {
        <span>Paid with {{ payment }}</span>
      }
    </p>
    <ov-price-descriptors [priceDescriptors]="bill()" />
  `,
  styles: `
    :host {
      display: grid;
      gap: 16px;
      width: min(100%, 420px);
      margin: 24px auto 0;
    }
    .ov-bought {
      display: grid;
      gap: 4px;
      margin: 0;
      padding-top: 24px;
      border-top: 1px solid var(--ov-line);
      overflow-wrap: anywhere;
    }
    .ov-bought-name {
      font-weight: 600;
    }
  `,
})
export class BoughtThingsComponent {
  readonly receipt = input.required<Receipt>();
  protected readonly bill = computed(() => buildDescriptors(this.receipt().bill));
}
