import { inject, Injectable, signal } from '@angular/core';
import { CART_ERROR, type CartErrorReport } from '../../../../web_platform/cart/cart_manager_calls';
import { CART_STORE } from '../../../common/cart_store';

/**
 * The cart answers no one: it announces a refusal to the whole window. Here the control that was pressed last finds out
 * that the refusal is meant for it, so that the shopper reads it where the finger is.
 */
@Injectable({ providedIn: 'root' })
export class CartRefusals {
  private readonly cartStore = inject(CART_STORE);
  readonly #asker = signal<object | undefined>(undefined);
  readonly #message = signal('');

  constructor() {
    window.addEventListener(CART_ERROR, ({ detail }) => this.#message.set(messageOf(detail)));
    this.cartStore.onCartChange(() => this.#message.set(''));
  }

  /** To be called before the change is asked for. */
  expectFor(asker: object): void {
    this.#asker.set(asker);
    this.#message.set('');
  }

  messageFor(asker: object): string {
    return this.#asker() === asker ? this.#message() : '';
  }
}

function messageOf({ error }: CartErrorReport): string {
  return (error as Partial<Error> | undefined)?.message || 'This could not be added to your cart.';
}
