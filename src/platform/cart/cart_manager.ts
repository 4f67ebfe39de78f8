/**
 * Owns the one cart of a page, in its top window. Everybody else asks for changes through the remote call
 * "CartManager_dispatchAction" and learns of them from the announcements (see `cart_manager_calls.ts`).
 *
 * An add announces loading and ready at once, and the new content when the server has answered.
 * A load announces loading, and at its end ready and the new content.
 */
import { AnalyticsDispatcher } from '../analytics/analytics_dispatcher';
import { sameId } from '../records/same_id';
import { isMainWindow } from '../runtime/browser_checks';
import { announceStore, chooseStore, chosenStore, currentStore, storeOfNextPage, storeOfPage } from '../runtime/chosen_store';
import { notifyRemote, serveRemote } from '../runtime/remote_calls';
import { onceInWindow } from '../window/window_store';
import { forgetCoupon, keepCoupon } from './brought_coupon';
import { Cart } from './cart';
import {
  CART_CHANGED,
  CART_ERROR,
  CART_LOADING,
  CART_READY,
  type CartAnnouncements,
  type CartErrorReport,
  type CartManagerAction,
  type ProductChange,
} from './cart_manager_calls';
import { tellsSavedCart, type CompressedCart } from './cart_records';
import { CartReports } from './cart_reports';
import { fetchSavedCart, installCartSync } from './cart_requests';
import { EarlyCart } from './early_cart';
import { LeftStores, type StoreChanges } from './left_stores';
import { noteChangeSince, noteOrdered, type Buyer } from './ordered_cart';
import type { OtherTabs } from './other_tabs';
import { hasChanges, type CartChanges } from './unsaved_changes';
import { withinPatience } from '../client/within_patience';
import type { Id } from '../records/product_records';

interface Load {
  cart: Cart;
  merchantId: Id;
  /** What the server had not confirmed when the cart was emptied. */
  unsaved?: CartChanges;
}

export class CartManager {
  static instance?: CartManager;

  readonly analytics = new AnalyticsDispatcher();
  readonly reports = new CartReports(this.analytics);
  cart = this.#newCart();
  /** Follows the same cart in other tabs, once somebody has attached it. */
  otherTabs?: OtherTabs;
  /** The restaurant for which a business user buys. Each has a cart of its own at the distributor. */
  account?: Id;
  /** Called while the cart is still that of the account before. */
  beforeOtherAccount?: () => void;
  _loaded = false;

  /** The newest load, while it is under way and nothing has replaced the cart. */
  #load?: Load;
  /** Changes asked for meanwhile: the cart that they are meant for is not there yet. */
  #held: { change: () => void; time: number }[] = [];
  readonly #leftStores = new LeftStores(() => this.otherTabs);
  readonly #announcedCarts = new WeakSet<Cart>();
  #storeOnPage?: Id;
  #early?: EarlyCart;
  #knowsCustomer = false;
  #customerId?: Id;

  constructor() {
    serveRemote('CartManager_dispatchAction', this.dispatchCartAction);
    installCartSync();
    window.addEventListener('Customer_customerChanged', ({ detail }) => {
      this.#knowsCustomer = true;
      const account = detail?.merchant?.id ?? undefined;
      if (this.#customerId != null && detail && !sameId(detail.id, this.#customerId)) {
        this.forgetChanges();
        this.otherTabs?.tellCustomerLeft();
      } else if (this.account != null && account != null && !sameId(account, this.account)) {
        this.beforeOtherAccount?.();
      }
      this.#customerId = detail?.id ?? undefined;
      this.account = account;
      const merchantId = this.store;
      if (merchantId != null) this.syncCart(merchantId);
    });
  }

  /** The store whose bottles the page sells, as far as it is known. */
  get store(): Id | undefined {
    return currentStore() || (this.cart.merchantId ?? this.#storeOnPage);
  }

  get buyer(): Buyer {
    return { customerId: this.#customerId, account: this.account };
  }

  /** For products and whole pages of ours where the page names no store: the first one's store is whose cart it shows. */
  followStoreOfPage(merchantId: Id): void {
    // A page of ours begins here once its configuration has come: the server answers again.
    if (this.cart.isUnread) this.cart.distrustSavedCart();
    if (this.#storeOnPage != null) return;
    this.#storeOnPage = merchantId;
    const hasStore = this.#load || this.cart.merchantId != null || currentStore();
    if (this.#knowsCustomer && !hasStore) this.syncCart(merchantId);
  }

  /** For whoever is about to announce this customer: the cart, which is loaded on that news, comes along with the customer's details. */
  readAhead(customerId: Id): void {
    const merchantId = this.store;
    if (merchantId == null || this.#load) return;
    this.#early = new EarlyCart(this.cart, merchantId, customerId, this.otherTabs);
  }

  /** One per window, also when several scripts carry this class. */
  static getInstance(): CartManager {
    return (CartManager.instance ??= onceInWindow('cart manager', () => new CartManager()));
  }

  get isCartReady(): boolean {
    return this._loaded;
  }

  readonly dispatchCartAction = (action: CartManagerAction): unknown => {
    switch (action.action_name) {
      case 'getCurrentCart':
        return this.getCart().getCompressedCart();
      case 'isCartReady':
        return this.isCartReady;
      case 'clearCart':
        return action.action_params?.isOrdered ? this.#dropOrdered(action.action_params) : this.clearCart(true);
      case 'noteOrder':
        return this.whenLoaded(() => noteOrdered(this.cart, action.action_params, this.buyer));
      case 'setCart':
        return void this.setCart(action.action_params);
      case 'addOrRemove':
      case 'addToCart':
      case 'removeFromCart':
        this[action.action_name](action.action_params);
        return this.#afterLoad();
      case 'setCartLoading':
        return this.setCartLoading();
      case 'syncCart':
        return void this.syncCart(action.action_params);
      case 'keepCoupon':
        keepCoupon(action.action_params);
        return true;
      default:
        // Another window may ask for anything.
        return void (action satisfies never);
    }
  };

  /** Read, or on its way. */
  hasCartOf(merchantId: Id): boolean {
    return !this.cart.isUnread && sameId(this.#load?.merchantId ?? this.cart.merchantId, merchantId);
  }

  getCart(): Cart {
    return this.cart;
  }

  // ---- Changes

  addOrRemove(params: ProductChange): void {
    try {
      params.quantity ||= 0;
      if (params.quantity > 0) this.addToCart(params);
      else this.removeFromCart(params);
    } catch (error) {
      console.error('addOrRemove error:', error);
    }
  }

  addToCart(params: ProductChange): void {
    if (this.#load) {
      const store = params.product.option?.merchant_id;
      const takeBack = store != null && !params.silent && !sameId(store, currentStore()) ? announceStore(store) : undefined;
      // Asked for in view of an empty cart, so the quantity must not lower what the saved one has.
      this.whenLoaded(() => {
        takeBack?.();
        this.#add(params, Math.max(params.quantity ?? 1, this.#quantityOf(params)));
      });
    } else if (this.isCartReady) {
      this.#add(params, params.quantity);
    } else {
      this.#loadForProduct(params);
    }
  }

  /** Nobody has named a store yet. The product does. */
  #loadForProduct(params: ProductChange): void {
    const merchantId = currentStore() || params.product.option?.merchant_id;
    if (merchantId == null) return;
    this.syncCart(merchantId);
    this.addToCart(params);
  }

  #add(params: ProductChange, quantity: number | undefined): void {
    const { product, silent } = params;
    this.notifyLoading();
    try {
      const store = product.option?.merchant_id;
      const add = () => this.cart.addProduct(product, quantity, silent);
      this.#change(params, () => {
        if (store != null && this.cart.isCartEmpty() && !sameId(store, this.cart.merchantId)) this.#addInOtherStore(store, add);
        else add();
      });
      // The site's shelves follow: the cart takes nothing from those of another store.
      if (store != null && !silent && !sameId(store, storeOfNextPage() || storeOfPage())) chooseStore(store);
    } catch (error) {
      console.error('addToCart error:', error);
      this.onCartError({ error, params, errorType: (error as Error | undefined)?.name || 'error' });
    }
    this.notifyReady();
  }

  #quantityOf({ product }: ProductChange): number {
    return this.cart.getProduct(product)?.quantity ?? 0;
  }

  #change(params: ProductChange, make: () => void): void {
    const before = this.#quantityOf(params);
    make();
    if (!params.isMove) this.reports.note(params.product, this.#quantityOf(params) - before);
  }

  removeFromCart(params: ProductChange): void {
    this.whenLoaded(() => {
      this.#change(params, () => this.cart.removeProduct(params.product, params.silent));
    });
  }

  clearCart(keepMerchantId?: boolean): void {
    this.whenLoaded(() => {
      if (keepMerchantId) for (const line of this.cart.getProductsList()) this.reports.note(line, -line.quantity);
      this.cart.clear(keepMerchantId);
    });
  }

  /** The cart may be another one than the order's, with lines of its own that a store has refused. */
  #dropOrdered({ merchantId, customerId }: { merchantId?: Id; customerId?: Id }): void {
    this.whenLoaded(() => {
      const isOther = (named: Id | undefined, own: Id | null | undefined) => named != null && !sameId(named, own);
      if (!isOther(merchantId, this.cart.merchantId) && !isOther(customerId, this.#customerId)) this.cart.dropOrdered(this.buyer);
    });
  }

  /** Makes the change at once, unless a load is under way. */
  whenLoaded(change: () => void): void {
    if (this.#load) this.#held.push({ change, time: Date.now() });
    else change();
  }

  /** The store where the shopper has begun to buy; nothing while the cart is empty. */
  async findStoreOfCart(): Promise<Id | undefined> {
    const merchantId = this.store;
    if (merchantId == null) return undefined;
    if (!this.#load && !this.isCartReady) this.syncCart(merchantId);
    await new Promise<void>(resolve => this.whenLoaded(resolve));
    return this.cart.isCartEmpty() ? undefined : (this.cart.merchantId ?? undefined);
  }

  /** Whoever asked for a change hears when it has been made; the next announcement has it. */
  #afterLoad(): Promise<void> | undefined {
    return this.#load && new Promise(resolve => window.addEventListener(CART_READY, () => resolve(), { once: true }));
  }

  #makeHeldChanges(): void {
    for (const { change, time } of this.#held.splice(0)) {
      try {
        if (this.otherTabs) this.otherTabs.changeAsOf(time, change);
        else change();
      } catch (error) {
        console.error('Failed changing the cart after it was loaded', error);
      }
    }
  }

  // ---- Whole carts

  syncCart(merchantId: Id): Cart {
    return this.loadFromRemote(merchantId, true);
  }

  /** Answers with the cart as it is; the load ends later. */
  loadFromRemote(merchantId: Id, force = false): Cart {
    if (force) void this.#loadCart(merchantId);
    return this.getCart();
  }

  async #loadCart(merchantId: Id): Promise<void> {
    if (!sameId(this.#load?.merchantId ?? this.cart.merchantId, merchantId)) this.#leaveStore();
    this.notifyLoading();
    const cart = this.getCart();
    const load: Load = { cart, merchantId, unsaved: this.#unsavedOf(merchantId) };
    this.#load = load;
    this.otherTabs?.askForChanges(cart);
    cart.isBeingLoaded = true;
    cart.clear(false);

    let answer: unknown;
    try {
      answer = await this.#readSavedCart(load);
    } catch (error) {
      console.error('[CM] Failed retrieving the cart', error);
    }
    if (this.#load === load) {
      this.#load = undefined;
      this.#fill(load, answer);
    } else if (this.#load || cart === this.cart) {
      return; // A newer load tells the rest.
    }
    this.#announceCart();
    this.#makeHeldChanges();
  }

  /** The store that a shopper once chose may be gone since. Then the page's own store is meant. */
  async #readSavedCart(load: Load): Promise<unknown> {
    const { cart, merchantId } = load;
    const early = this.#early?.isFor(merchantId, this.#customerId) ? this.#early : undefined;
    this.#early = undefined;
    const answer = await withinPatience(early ? early.read() : cart.readSavedCart(merchantId));
    const isRefused = answer != null && !tellsSavedCart(answer);
    const ownStore = storeOfPage() ?? this.#storeOnPage;
    if (!isRefused || ownStore == null || !sameId(merchantId, chosenStore())) return answer;
    load.merchantId = ownStore;
    return withinPatience(cart.readSavedCart(ownStore));
  }

  /** Loading the same cart again must not drop what the server has yet to confirm. */
  #unsavedOf(merchantId: Id): CartChanges | undefined {
    if (this.#load) return this.#load.unsaved;
    if (sameId(this.cart.merchantId, merchantId)) return this.cart.unsaved.all();
    const changes = this.#leftStores.changesAt(merchantId);
    this.#leftStores.forget(merchantId);
    return changes;
  }

  /** An empty cart moves to the store of a product. What was not saved when that store was left comes back. */
  #addInOtherStore(store: Id, add: () => void): void {
    this.#leaveStore();
    const { lines = [] } = this.#leftStores.changesAt(store) ?? {};
    add();
    this.#leftStores.forget(store);
    const missing = lines.filter(([key, line]) => line.quantity > 0 || !(key in this.cart.products));
    this.cart.repeatChanges({ isCleared: false, lines: missing.map(([key, line]) => [key, line, line.quantity > 0]) });
  }

  #leaveStore(): void {
    this.#stopLoad();
    this.#leftStores.leave(this.cart);
  }

  /** What the load should have brought together joins the unsaved changes. */
  #stopLoad(): void {
    const load = this.#load;
    this.#load = undefined;
    if (!load || (!load.unsaved && this.#held.length === 0)) return;
    this.#fill(load, undefined);
    this.notifyReady();
    this.#makeHeldChanges();
  }

  /** For a page that is being left; nothing is sent from here any longer. */
  handOverChanges(): StoreChanges[] {
    this.#stopLoad();
    const { cart } = this;
    const left = this.#leftStores.takeAll();
    const changes = cart.handOverChanges();
    if (cart.merchantId != null) left.push({ merchantId: cart.merchantId, changes });
    return left.filter(({ changes }) => hasChanges(changes));
  }

  /** What one customer could not save is never to reach the cart of the next. */
  forgetChanges(): void {
    if (this.#load) this.#load.unsaved = undefined;
    this.#held = [];
    this.#leftStores.takeAll();
    this.cart.handOverChanges();
    this.reports.takeAll();
    forgetCoupon();
  }

  /** Called before a customer signs out: a save that the server gets later would be one of the next customer. */
  async finishSaving(): Promise<void> {
    await Promise.all([this.cart.finishSaving(), this.otherTabs?.finishSaving()]);
  }

  #fill({ cart, merchantId, unsaved }: Load, answer: unknown): void {
    cart.merchantId = merchantId;
    cart.isBeingLoaded = false;
    try {
      cart.setCartContentFromResponse(answer);
    } catch (error) {
      console.error('[CM] Failed retrieving the cart', error);
      answer = undefined;
      cart.setCartContentFromResponse({});
    }
    if (!tellsSavedCart(answer)) {
      cart.isUnread = true;
      cart.distrustSavedCart();
    }
    if (unsaved) cart.repeatChanges(unsaved);
  }

  /** Takes the cart as it is: nothing is checked or saved. */
  setCart(content?: CompressedCart): Cart {
    // After a refused add, a view puts back the cart as announced. That lacks what the server has yet to tell or to confirm.
    const isIncomplete = this.#load || this.cart.isSaving || this.cart.isSavedCartUnknown;
    if (content && isIncomplete && this.cart.isEarlierForm(content)) {
      if (!this.#load) this.#announceCart();
      return this.cart;
    }
    this.#load = undefined;
    const cart = this.#newCart(true);
    if (content) cart.fromCompressedCart(content);
    this.cart = cart;
    this.#announceCart();
    this.otherTabs?.tellSaved(this.cart);
    this.#makeHeldChanges();
    return this.cart;
  }

  #newCart(completedInitialLoad = false): Cart {
    const cart = new Cart('delivery', completedInitialLoad);
    cart.readSavedCart = fetchSavedCart;
    cart.onLoading(() => this.otherTabs?.tellChanges(cart));
    cart.onSaved = () => {
      this.#early = undefined;
      this.otherTabs?.tellSaved(cart);
      this.reports.send();
    };
    cart.onOwnChange = change => {
      if (cart !== this.cart || !change.difference) return;
      noteChangeSince(cart.merchantId, change, this.buyer);
      this.otherTabs?.tellDifference(cart, change);
    };
    cart.onRefused = (product, reason) => {
      this.reports.drop(product);
      this.onCartError({ error: new Error(reason), params: { product, quantity: product.quantity }, errorType: 'Error' });
    };
    return cart;
  }

  // ---- Announcements

  #announceCart(): void {
    const { cart } = this;
    if (!this.#announcedCarts.has(cart)) {
      this.#announcedCarts.add(cart);
      cart.onChange(() => cart === this.cart && this.onCartChanged());
    }
    this.notifyReady();
    this.onCartChanged();
  }

  /** For a window that loads a cart of its own and will set it here. */
  setCartLoading(): void {
    this.triggerEvent(CART_LOADING);
  }

  notifyLoading(): void {
    this._loaded = false;
    this.#announce(CART_LOADING);
  }

  notifyReady(): void {
    this._loaded = true;
    this.#announce(CART_READY);
  }

  onCartChanged(): void {
    this.#announce(CART_CHANGED, this.getCart().getCompressedCart());
  }

  onCartError(report: CartErrorReport): void {
    this.#announce(CART_ERROR, report);
  }

  #announce<Name extends keyof CartAnnouncements>(name: Name, payload?: CartAnnouncements[Name]): void {
    this.triggerEvent(name, payload);
    this.remoteCall(name, payload);
  }

  triggerEvent<Name extends keyof CartAnnouncements>(name: Name, payload?: CartAnnouncements[Name]): void {
    window.dispatchEvent(new CustomEvent(name, { detail: payload }));
  }

  remoteCall<Name extends keyof CartAnnouncements>(name: Name, payload?: CartAnnouncements[Name]): void {
    notifyRemote<keyof CartAnnouncements>(name, payload, isMainWindow());
  }
}
