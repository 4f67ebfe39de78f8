import { booleanAttribute, Component, input, output } from '@angular/core';
import { type Business } from '../../common/merchants/business';

/** The store that the order is placed with. */
@Component({
  selector: 'ov-shopping-from',
  template: `
    <h2 class="ov-shopping-title">Shopping From</h2>
    <div class="ov-shopping-card">
      <span class="ov-shopping-store">
        <strong>{{ currentMerchant().name }}</strong>
        <span class="ov-shopping-address">{{ currentMerchant().address?.full_address }}</span>
      </span>
      @if (canChange()) {
        <button type="button" class="ov-link" (click)="changed.emit()">Change</button>
      }
    </div>
  `,
  styleUrls: ['../../common/forms/form.css', './shopping_from.css'],
})
export class ShoppingFrom {
  readonly currentMerchant = input.required<Business>();
  /** Only a chain's app offers its other stores here. */
  readonly canChange = input(false, { transform: booleanAttribute });
  readonly changed = output();
}
