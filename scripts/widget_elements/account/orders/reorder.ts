import { inject, Injectable } from '@angular/core';
import { CART_ERROR, type CartErrorReport } from '../../../../web_platform/cart/cart_manager_calls';
import { CART_STORE } from '../../../common/cart_store';
import { escapeMarkup } from '../../../common/filters/escape_markup';
import { type ProductModel } from '../../../common/products/product_model';
import { ElementsActionsService } from '../../../common/actions/elements_actions_service';
import { asCartProduct } from '../../product/item/cart_product';

/** Nobody answers on a page without a cart. */
const CART_PATIENCE_MS = 10_000;
const NO_ANSWER = 'The cart could not be reached. Please try again.';

/** Puts what was ordered into the cart once more. */
@Injectable({ providedIn: 'root' })
export class Reorder {
  private readonly cart = inject(CART_STORE);
  private readonly actions = inject(ElementsActionsService);

  /** Names what the store has run out of, and tells how it went. */
  async buyAgain(products: readonly ProductModel[], successText: string): Promise<void> {
    const available = products.filter(({ option }) => Number(option?.quantity) > 0);
    if (!available.length) return this.actions.showMessage('Error', 'All order items are not available.');
    try {
      await this.#setInCart(available);
      const missing = products.filter(product => !available.includes(product)).map(({ name }) => escapeMarkup(name ?? ''));
      if (!missing.length) this.actions.showMessage('Success', successText);
      else this.actions.showMessage('Warning', `${successText}<br>Sorry, the following products are unavailable:<br>${missing.join('<br>')}`);
    } catch (reason) {
      this.actions.showMessage('Error', reason);
    }
  }

  /** The cart holds the ordered quantities afterwards. Resolves once it has announced them, and fails with its reason when it refuses. */
  #setInCart(products: readonly ProductModel[]): Promise<void> {
    return new Promise((resolve, reject) => {
      const end = () => {
        clearTimeout(timer);
        stopFollowing();
        window.removeEventListener(CART_ERROR, refuse);
      };
      const refuse = ({ detail }: { detail?: CartErrorReport }) => {
        end();
        reject((detail?.error as Error | undefined)?.message ?? NO_ANSWER);
      };
      const timer = setTimeout(refuse, CART_PATIENCE_MS, {});
      const stopFollowing = this.cart.onCartChange(() => {
        end();
        resolve();
      });
      window.addEventListener(CART_ERROR, refuse);
      // The last one takes the others along, so the cart is saved and announced once.
      products.forEach((product, index) => void this.cart.addOrRemove(asCartProduct(product), product.quantity, index < products.length - 1));
    });
  }
}
