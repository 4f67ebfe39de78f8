import { inject, Injectable, Injector } from '@angular/core';
import { type Destination, Host } from '../../common/host/host';
import { AppShell } from './app_shell';
import { isSignIn } from './navigation_rules';
import { ScreenNav } from './screen_nav';

/** In the phone app every click leads to one of its own screens. */
@Injectable()
export class AppHost extends Host {
  private readonly nav = inject(ScreenNav);
  private readonly injector = inject(Injector);

  override href(): undefined {
    return undefined;
  }

  override go(destination: Destination): void {
    void this.open(destination);
  }

  private open(destination: Destination): Promise<void> {
    switch (destination.to) {
      case 'home':
        return this.nav.open('core.views');
      case 'login': {
        // Whoever is asked to sign in goes on where he was.
        const here = this.nav.current();
        const isOpening = this.nav.open('login');
        if (here && !isSignIn(here)) this.injector.get(AppShell).afterSignIn.set(here);
        return isOpening;
      }
      case 'cart':
        return this.nav.open('checkout');
      case 'checkout': {
        const { clubId } = destination;
        return clubId ? this.nav.open('wineClubCheckout', { club: { id: clubId } }) : this.nav.open('paymentForm', { ...destination });
      }
      case 'clubs':
        return this.nav.open('wineClub');
      case 'placed-order':
        return this.nav.open('confirmation', { response: { order: { id: destination.orderId } } });
      case 'order':
        return this.nav.open('orderHistory', { orderId: destination.orderId, __refresher: String(destination.orderId) });
      case 'profile':
        return this.nav.open('profile', { ...destination });
      case 'product': {
        const { product } = destination;
        return this.nav.open('core.product', { product, __refresher: String(product.id) });
      }
      case 'search': {
        const { request = {} } = destination;
        return this.nav.open('core.products', { ...request, __refresher: JSON.stringify(request) });
      }
      case 'list':
        return this.nav.open('core.products', { listName: destination.name, __refresher: destination.name });
      case 'event':
        return this.nav.open('singleEvent', { event_id: destination.eventId });
      case 'consumer-page':
        return this.nav.open('consumerPage', { page_id: destination.slug });
    }
  }
}
