import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { CART_STORE } from './cart_store';
import { Session } from './customer/session';

/**
 * Stands around every text that says that the cart is empty, and gives way to why it looks so:
 * `<ov-empty-cart>Your cart is empty.</ov-empty-cart>`.
 */
@Component({
  selector: 'ov-empty-cart',
  imports: [MatButton],
  template: `
    @if (cart.isKnownToBeEmpty() && cart.isOfNobody()) {
      <div class="ov-cart-of-nobody">
        <p>Sign in to see your cart</p>
        <button type="button" matButton="filled" (click)="session.signIn()">Sign in</button>
      </div>
    } @else {
      <ng-content />
    }
  `,
  styles: `
    :host {
      display: contents;
    }
    .ov-cart-of-nobody {
      display: flex;
      flex-direction: column;
      align-items: center;
      gap: 16px;
      margin: auto;
      padding: 32px 24px;
      text-align: center;
    }
    p {
      margin: 0;
      font-size: 20px;
      line-height: 28px;
    }
  `,
})
export class EmptyCart {
  protected readonly cart = inject(CART_STORE);
  protected readonly session = inject(Session);
}
