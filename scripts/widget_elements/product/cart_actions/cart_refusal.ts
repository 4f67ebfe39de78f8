import { Component, computed, inject, input } from '@angular/core';
import { CartRefusals } from './cart_refusals';

/** Why the cart has not taken what was asked for: `<ov-cart-refusal [asker]="this" />` beside the control that was pressed. */
@Component({
  selector: 'ov-cart-refusal',
  template: `
    @if (message(); as message) {
      <span class="ov-refusal" role="alert">{{ message }}</span>
    }
  `,
  styles: `
    :host {
      display: block;
      color: var(--ov-error);
      font-size: 14px;
      line-height: 20px;
    }
    :host:empty {
      display: none;
    }
    .ov-refusal {
      display: block;
    }
  `,
})
export class CartRefusalComponent {
  private readonly refusals = inject(CartRefusals);

  readonly asker = input.required<object>();
  protected readonly message = computed(() => this.refusals.messageFor(this.asker()));
}
