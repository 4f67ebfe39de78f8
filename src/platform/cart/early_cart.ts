import { sameId } from '../records/same_id';
import type { Cart } from './cart';
import { tellsSavedCart } from './cart_records';
import type { OtherTabs } from './other_tabs';
import type { Id } from '../records/product_records';

/** A saved cart that is asked for before it is to be loaded, for a customer who is about to be announced. */
export class EarlyCart {
  readonly #answer: Promise<unknown>;
  /** The number of messages that other tabs had sent when the cart was asked for. */
  readonly #messagesHeard: number;

  constructor(
    private readonly cart: Cart,
    private readonly merchantId: Id,
    private readonly customerId: Id,
    private readonly otherTabs: OtherTabs,
  ) {
    this.#messagesHeard = otherTabs.messagesHeard;
    this.#answer = cart.readSavedCart(merchantId).catch(() => undefined);
  }

  isFor(merchantId: Id, customerId: Id | undefined): boolean {
    return sameId(this.merchantId, merchantId) && sameId(this.customerId, customerId);
  }

  /** Read anew when somebody may have changed it meanwhile. */
  async read(): Promise<unknown> {
    const answer = await this.#answer;
    const isCurrent = this.#messagesHeard === this.otherTabs.messagesHeard;
    return isCurrent && tellsSavedCart(answer) ? answer : this.cart.readSavedCart(this.merchantId);
  }
}
