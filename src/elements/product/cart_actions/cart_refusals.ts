import { afterNextRender, DestroyRef, inject, Injectable, Injector, signal } from '@angular/core';
import { CART_ERROR, type CartErrorReport } from '../../../platform/cart/cart_manager_calls';
import { sameId } from '../../../platform/records/same_id';
import { type Id } from '../../../platform/records/product_records';
import { CART_STORE } from '../../../common/cart_store';
import { Messages } from '../../../common/host/messages';

/**
 * The cart answers no one: it announces a refusal to the whole window. Here the control that was pressed last finds out
 * that the refusal is meant for it, so that the shopper reads it where the finger is.
 */
@Injectable({ providedIn: 'root' })
export class CartRefusals {
  private readonly cartStore = inject(CART_STORE);
  private readonly messages = inject(Messages);
  private readonly injector = inject(Injector);
  readonly #asker = signal<object | undefined>(undefined);
  readonly #message = signal('');
  readonly #refused = signal<Id | undefined>(undefined);

  constructor() {
    const listening = new AbortController();
    inject(DestroyRef).onDestroy(() => listening.abort());
    window.addEventListener(CART_ERROR, ({ detail }) => this.tell(detail), listening);
    this.cartStore.onCartChange(() => this.#message.set(''));
  }

  /** Called before the change is asked for. */
  expectFor(asker: object): void {
    this.#asker.set(asker);
    this.#message.set('');
  }

  /** What was said of one option of a product is not said of another that is chosen since. */
  messageFor(asker: object, optionId?: Id): string {
    const isOther = optionId != null && this.#refused() != null && !sameId(optionId, this.#refused());
    return this.#asker() === asker && !isOther ? this.#message() : '';
  }

  private tell({ error, errorType, params }: CartErrorReport): void {
    // The merchant's page asks the shopper about that, see `CART_STORE`.
    if (errorType === 'MultipleMerchantsError') return;
    const text = (error as Partial<Error> | undefined)?.message || `${params.product.name ?? 'This'} could not be added to your cart.`;
    this.#refused.set(params.product.option?.option_id);
    this.#message.set(text);
    // Asked for on the page before, or by something without a place for the answer, such as a recipe or a notification.
    afterNextRender({ read: () => void (isOnShow(text) || this.messages.showError(text)) }, { injector: this.injector });
  }
}

/** A `<ov-cart-refusal>` shows the text. It may stand on a screen that waits behind the one on show. */
function isOnShow(text: string): boolean {
  return [...document.querySelectorAll('.ov-refusal')].some(place => place.textContent === text && !place.closest('[hidden]'));
}
