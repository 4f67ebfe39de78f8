import { inject, Injectable } from '@angular/core';
import { ReplaySubject, type Observable } from 'rxjs';
import { CART_ERROR, type CartErrorReport } from '../../../../web_platform/cart/cart_manager_calls';
import { type CompressedCart } from '../../../../web_platform/cart/cart_records';
import { STORED_MERCHANT_ID } from '../../../../web_platform/client/page_storage';
import { type Id } from '../../../../web_platform/records/product_records';
import { sameId } from '../../../../web_platform/records/same_id';
import { orvaliaWidget } from '../../../../web_platform/runtime/orvalia_widget';
import { CART_STORE } from '../../../common/cart_store';
import { RemoteStorageService } from '../../../common/addresses/remote_storage';
import { showToast } from '../../../common/toasts/page_toast';

interface Store {
  id?: Id | null;
  name?: string | null;
}

interface SwitchDialog {
  openDialog(store: Store | undefined): Promise<boolean | undefined>;
}

/**
 * Knows which of several connected stores the shopper buys from, tells other frames and later visits, and answers the cart
 * when it refuses a product. An answer counts for the product that was refused, whatever else is asked meanwhile.
 */
@Injectable({ providedIn: 'root' })
export class ConnectedService {
  private readonly cartStore = inject(CART_STORE);
  private readonly storage = inject(RemoteStorageService);

  currentMerchant: Store | undefined;
  private readonly merchantIds = new ReplaySubject<Id | null | undefined>();
  /** The one placed last asks; the shopper reads each question once. */
  private readonly dialogs = new Set<SwitchDialog>();
  private stockListeners = 0;

  constructor() {
    void this.recallStore();
    this.cartStore.onCartChange(cart => this.followCart(cart));
    window.addEventListener(CART_ERROR, ({ detail }) => void this.answer(detail));
  }

  /** Every store so far, the current one last. */
  merchantIdObserver(): Observable<Id | null | undefined> {
    return this.merchantIds.asObservable();
  }

  /** Until the returned function is called. */
  listenToCartError(dialog: SwitchDialog): () => void {
    this.dialogs.add(dialog);
    return () => void this.dialogs.delete(dialog);
  }

  /** Until the returned function is called. */
  listenToNoRemainingStockError(): () => void {
    this.stockListeners++;
    return () => void this.stockListeners--;
  }

  private async recallStore(): Promise<void> {
    const stored = await Promise.all([this.storage.fetch(STORED_MERCHANT_ID), this.storage.fetch('ov_currentMerchantName')]).catch(() => undefined);
    // The cart may have named its store meanwhile.
    if (!stored || this.currentMerchant) return;
    const [id, name] = stored;
    this.currentMerchant = { id, name };
    this.merchantIds.next(id);
  }

  private followCart({ products }: CompressedCart): void {
    const { merchant_id: id, merchant_name: name } = (products?.[0]?.merchants?.[0] ?? {}) as { merchant_id?: Id; merchant_name?: string };
    if (id == null || sameId(id, this.currentMerchant?.id)) return;
    this.currentMerchant = { id, name };
    void this.storage.store(STORED_MERCHANT_ID, id);
    void this.storage.store('ov_currentMerchantName', name);
    this.merchantIds.next(id);
  }

  private async answer({ errorType, error, params }: CartErrorReport): Promise<void> {
    const { cartManager } = orvaliaWidget();
    if (errorType === 'MultipleMerchantsError' && this.dialogs.size > 0) {
      const mustSwitch = await [...this.dialogs].at(-1)!.openDialog(this.currentMerchant);
      if (!mustSwitch) return this.putCartBack();
      cartManager?.clearCart();
      cartManager?.addToCart(params);
    } else if (errorType === 'OutOfStockError' && this.stockListeners > 0) {
      this.putCartBack();
      showToast((error as Error).message, { isError: true });
    }
  }

  /** Those who showed the product as added see that it is not. */
  private putCartBack(): void {
    orvaliaWidget().cartManager?.setCart(this.cartStore.getCartContent());
  }
}
