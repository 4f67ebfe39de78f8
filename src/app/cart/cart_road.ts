import { inject, Injectable } from '@angular/core';
import { CART_STORE } from '../../common/cart_store';
import { MessageService } from '../../common/dialogs/message_service';
import { PRODUCTS_OF } from '../../common/ordering/look_for/sent_order_note';
import { reportCheckout } from '../../common/ordering/reported_sale';
import { ANALYTICS_DISPATCHER } from '../../common/services/page_services';
import { AppShell } from '../shell/app_shell';
import { MERCHANT_PAGE } from '../shell/merchant_page';
import { ScreenNav } from '../shell/screen_nav';

/** The ways to the cart, on to the payment, and back to the shop. */
@Injectable({ providedIn: 'root' })
export class CartRoad {
  private readonly analytics = inject(ANALYTICS_DISPATCHER);
  private readonly cart = inject(CART_STORE);
  private readonly merchantPage = inject(MERCHANT_PAGE);
  private readonly messages = inject(MessageService);
  private readonly nav = inject(ScreenNav);
  private readonly shell = inject(AppShell);

  /** Whoever asks for the cart has given up what he was signing in for. */
  showCart(): void {
    if (!this.noticeCart() || this.merchantPage?.hidesNews()) return;
    this.shell.afterSignIn.set(undefined);
    // In the panel the cart is the first screen, and everything after it is left by going back. That would close the
    // congratulations to an order first, which is over.
    const isThanked = this.nav.current()?.name === 'confirmation';
    const earlier = this.merchantPage && !isThanked && this.nav.views().findLast(({ name }) => name === 'checkout');
    if (earlier) this.nav.backTo(earlier);
    else void this.nav.open('checkout', {}, { startsAnew: !!this.merchantPage });
  }

  /** The shopper sees the cart. False where the merchant's site has a page for it, which opens instead. */
  noticeCart(): boolean {
    if (this.merchantPage?.hasOwnCheckout()) {
      this.merchantPage.openOwnCheckout();
      return false;
    }
    // The panel is kept while it is closed, and the page may have taken something out since.
    this.cart.showUnanswered();
    this.analytics.trackEvent('GoToCheckout', 'GoToCheckout');
    if (!this.cart.isCartEmpty()) this.analytics.openCart(this.cart.productsInCart());
    this.merchantPage?.reachedCheckout();
    return true;
  }

  goToPayment(): void {
    this.analytics.trackView('Checkout', 'checkout');
    if (this.cart.isCartEmpty()) this.messages.error('Please add products to the cart');
    else if (this.merchantPage?.hasOwnCheckout()) this.merchantPage.openOwnCheckout();
    else {
      reportCheckout(PRODUCTS_OF + this.shell.merchantId(), () => this.analytics.beginCheckout(this.cart.productsInCart()));
      void this.nav.open('paymentForm');
    }
    void this.merchantPage?.reachedPayment();
  }

  /** Where everything begins: the cart in its panel, the app's home. */
  finish(): void {
    void this.nav.open(this.merchantPage ? 'checkout' : 'core.views', {}, { startsAnew: true });
  }

  continueShopping(): void {
    if (this.merchantPage) this.merchantPage.close();
    else void this.nav.open('core.views');
  }
}
