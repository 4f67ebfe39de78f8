import { inject, Injectable } from '@angular/core';
import { cartAnswer } from '../../../common/cart_answer';
import { CART_STORE } from '../../../common/cart_store';
import { escapeMarkup } from '../../../common/filters/escape_markup';
import { type ProductModel } from '../../../common/products/product_model';
import { ElementsActionsService } from '../../../common/actions/elements_actions_service';
import { asCartProduct } from '../../product/item/cart_product';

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
      await cartAnswer(this.cart, () => {
        // The last one takes the others along, so the cart is saved and announced once.
        available.forEach((product, index) => void this.cart.addOrRemove(asCartProduct(product), product.quantity, index < available.length - 1));
      });
      const missing = products.filter(product => !available.includes(product)).map(({ name }) => escapeMarkup(name ?? ''));
      if (!missing.length) this.actions.showMessage('Success', successText);
      else this.actions.showMessage('Warning', `${successText}<br>Sorry, the following products are unavailable:<br>${missing.join('<br>')}`);
    } catch (reason) {
      this.actions.showMessage('Error', reason);
    }
  }
}
