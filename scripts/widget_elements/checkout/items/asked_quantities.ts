import { computed, DestroyRef, inject, Injectable, linkedSignal } from '@angular/core';
import { CART_ERROR, type CartErrorReport } from '../../../../web_platform/cart/cart_manager_calls';
import { productKey } from '../../../../web_platform/cart/product_key';
import { CART_STORE } from '../../../common/cart_store';
import { type ProductModel } from '../../../common/products/product_model';
import { asCartProduct } from '../../product/item/cart_product';
import { withQuantity } from '../../../common/ordering/line_price';

/** By then the cart has announced the change, if it ever does. */
const PATIENCE_MS = 30_000;

/**
 * Quantities that the shopper has asked for. The cart announces them when the server has answered; on a slow line they
 * are shown until then, and the next tap counts on from them.
 */
@Injectable({ providedIn: 'root' })
export class AskedQuantities {
  private readonly cartStore = inject(CART_STORE);
  private readonly asked = linkedSignal<unknown, ReadonlyMap<string, number>>({
    // Computed, since the cart moves also when it starts to load.
    source: computed(() => this.cartStore.getCartContent()),
    computation: () => new Map(),
  });
  private forgetting: ReturnType<typeof setTimeout> | undefined;
  readonly isPending = computed(() => this.asked().size > 0);

  constructor() {
    const forget = ({ detail }: CustomEvent<CartErrorReport>) => {
      const refused = productKey(detail.params.product);
      this.asked.update(asked => new Map([...asked].filter(([key]) => key !== refused)));
    };
    window.addEventListener(CART_ERROR, forget);
    inject(DestroyRef).onDestroy(() => window.removeEventListener(CART_ERROR, forget));
  }

  ask(product: ProductModel, quantity: number): void {
    this.asked.update(asked => new Map([...asked, [productKey(asCartProduct(product)), quantity]]));
    clearTimeout(this.forgetting);
    this.forgetting = setTimeout(() => this.asked.set(new Map()), PATIENCE_MS);
    void this.cartStore.addOrRemove(asCartProduct(product), quantity);
  }

  applyTo(products: readonly ProductModel[]): readonly ProductModel[] {
    return products.flatMap(product => {
      const quantity = this.asked().get(productKey(asCartProduct(product)));
      if (quantity === undefined) return product;
      return quantity > 0 ? withQuantity(product, quantity) : [];
    });
  }
}
