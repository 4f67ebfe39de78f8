import { computed, effect, inject, Injector, untracked } from '@angular/core';
import { type EntityReference } from '../../../platform/configuration/global_config';
import { type ApiCalls } from '../../../common/api/api_calls';
import { CART_STORE, loadOfCart } from '../../../common/cart_store';
import { InvalidNumbers } from '../../../common/forms/invalid_numbers';
import { CartModel } from '../../../common/products/cart_model';
import { type ProductModel } from '../../../common/products/product_model';
import { type Id } from '../../../platform/records/product_records';
import { sameId } from '../../../platform/records/same_id';
import { chooseStore, storeOfNextPage } from '../../../platform/runtime/chosen_store';
import { type ProductsOrder } from '../../../platform/cart/ordered_cart';
import { sumOf } from '../../../platform/cart/money';
import { transactions } from '../../../common/ordering/checkout_calls';
import { type CheckoutErrorInfo } from '../../../common/ordering/checkout_errors';
import { CheckoutService } from '../checkout_service';
import { lineTotal } from '../../../common/ordering/line_price';
import { checkoutStep } from '../step';
import { TipComponent } from '../steps/tip/tip';
import { type Sale, soldLine } from '../../../common/ordering/sale';
import { type ArrivedOrder } from '../../../common/ordering/order_placement';
import { contentOfCart, latestOrderOf, type PlacedAnswer } from '../../../common/ordering/placed_products';

type CartProducts = readonly ProductModel[];

interface Request {
  readonly customer: { id?: Id; phone_number?: string };
  readonly order: ProductsOrder;
}

/** Buys the page's cart. */
export abstract class BaseProductCheckoutService extends CheckoutService<CartProducts, Request> {
  protected readonly transactions = transactions(this.api);
  private readonly cartStore = inject(CART_STORE);
  private readonly invalidNumbers = inject(InvalidNumbers);
  /** The cart is announced more often than it changes. */
  protected readonly cart = computed(() => this.cartStore.getCartContent(), { equal: isSameCart });
  private readonly cartModel = computed(() => new CartModel(this.cart()));

  /** What a tip is a part of. */
  protected readonly currentSubtotal = computed(() => sumOf((this.order() ?? []).map(lineTotal)));
  protected readonly tipStep = checkoutStep('tip', TipComponent, {
    currentSubtotal: this.currentSubtotal,
    tipSelected: (tip, advance) => this.onCheckoutDataChange({ tip }, advance),
  });
  override readonly isChanging = computed(() => this.cartStore.isChanging() || this.invalidNumbers.areThere());
  override readonly storedProducts = computed(() => (this.configManager.allowStoredItems || this.allowReleaseFromStorage() ? (this.order() ?? []) : []));
  protected readonly hasGiftCards = computed(() => this.cartModel().hasGiftCards());

  override readonly itemsLoad = loadOfCart();
  private readonly injector = inject(Injector);

  protected override loadItems(): void {
    this.cartStore.showUnanswered();
    let taken: unknown;
    effect(
      () => {
        const { products } = this.cartModel();
        if (this.isOver) return;
        const cart = untracked(this.cart);
        if (products.length > 0) {
          if (!isSameCart(cart, taken)) untracked(() => this.takeItems(products));
          taken = cart;
        } else if (this.cartStore.isKnownToBeEmpty()) {
          taken = undefined;
          this.order.set(undefined);
          this.isUnavailable.set(true);
        }
      },
      { injector: this.injector },
    );
  }

  override getErrorText(): string {
    return '<p>Please add products to your cart to begin the checkout process.</p>';
  }

  protected override goods(): readonly unknown[] {
    return (this.order() ?? []).map(({ id }) => id);
  }

  protected abstract formatCustomer(): Request['customer'];
  protected abstract formatOrder(): Request['order'];

  protected override request(): Request {
    return { customer: this.formatCustomer(), order: this.formatOrder() };
  }

  override send({ customer, order }: Request, api: ApiCalls): PromiseLike<unknown> {
    this.cartStore.noteOrder(order);
    return transactions(api).placeOrder(customer, order, this.transactionData(), window.location.href);
  }

  /** Where no step is to blame, a price or the stock may have changed, which only a new cart shows. */
  protected override afterFailure({ value }: CheckoutErrorInfo): void {
    if (!value) void this.cartStore.syncCart(this.purchase.merchantId);
  }

  /** The products stay on this screen, which the shopper is about to leave. */
  override leaveItems(): void {
    super.leaveItems();
    this.cartStore.dropOrdered();
    // The confirmation asks the page's store for the order, and another tab may have chosen another one for the next page.
    const next = !this.configManager.portfolioMode && storeOfNextPage();
    if (next && !sameId(next, this.purchase.merchantId)) chooseStore(this.purchase.merchantId, this.merchant.name);
  }

  protected override orderContent(): string {
    return contentOfCart(this.order() ?? []);
  }

  /** The merchant or distributor whose history holds the order. */
  protected get seller(): EntityReference {
    return { id: this.purchase.merchantId, type: 'merchant' };
  }

  protected override latestOrder(): Promise<ArrivedOrder | undefined> {
    return latestOrderOf(this.api, this.seller);
  }

  protected transactionData() {
    return { ablk: this.isUsingAdBlock };
  }

  override getOrderId(answer: Partial<PlacedAnswer> | null): Id | undefined {
    return answer?.order?.id;
  }

  override shouldEnablePlaceOrder(): boolean {
    return this.customer().isLoggedIn && !this.cartModel().isEmpty();
  }

  protected override trackBeginCheckout(products: CartProducts): void {
    this.analytics.beginCheckout(products.map(soldLine));
  }

  protected override sale(): Sale {
    return { of: 'products', merchantId: this.cartModel().merchantId ?? this.purchase.merchantId, lines: (this.order() ?? []).map(soldLine) };
  }
}

function isSameCart(one: unknown, other: unknown): boolean {
  return JSON.stringify(one) === JSON.stringify(other);
}
