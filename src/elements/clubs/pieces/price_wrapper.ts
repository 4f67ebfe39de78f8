/* eslint-disable @angular-eslint/component-selector -- merchants' styles know the pieces of a club by these names */
import { Component, computed, input } from '@angular/core';

/** `12.5` -> $12 and, smaller, .50 */
@Component({
  selector: 'price-wrapper',
  template: `
    <!-- sketch_clubs.ts draws the same before this code is there. -->
    <span class="ov-price" role="text" [attr.aria-label]="whole() + ' ' + cents() + ' cents'"
      ><b>{{ whole() }}</b
      ><span class="ov-price-cents">{{ cents() }}</span></span
    >
  `,
  styles: `
    .ov-price {
      font-size: 26px;
      line-height: 1;
      white-space: nowrap;
    }
    .ov-price-cents {
      font-size: 0.6em;
      font-weight: 300;
      vertical-align: top;
    }
  `,
})
export class PriceWrapperComponent {
  readonly price = input<string | number>();

  private readonly parts = computed(() => String(this.price() ?? 0).split('.'));
  protected readonly whole = computed(() => `$${this.parts()[0] || 0}`);
  protected readonly cents = computed(() => `.${(this.parts()[1] ?? '').padEnd(2, '0')}`);
}
