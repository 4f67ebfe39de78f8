import { type CheckoutService, type Purchase } from './checkout_service';

type CheckoutKind = new (purchase: Purchase) => CheckoutService;

/**
 * What can be bought, by the `context` of the checkout element. A new kind is a class that extends `CheckoutService` and
 * a line here; its code is loaded for those who buy it. "purchase-order" is the cart of a distributor's customer.
 */
const CHECKOUT_KINDS: Readonly<Record<string, () => Promise<CheckoutKind>>> = {
  products: () => import('./products/product_checkout_service').then(file => file.ProductCheckoutService),
  'purchase-order': () => import('./purchase_orders/portfolio_product_checkout_service').then(file => file.PortfolioProductCheckoutService),
  event: () => import('./direct_orders/event_checkout_service').then(file => file.EventCheckoutService),
  'gift-card': () => import('./direct_orders/gift_checkout_service').then(file => file.GiftCheckoutService),
  'wine-club': () => import('./clubs/club_checkout_service').then(file => file.ClubCheckoutService),
  invoice: () => import('./invoices/invoice_checkout_service').then(file => file.InvoiceCheckoutService),
};

/** An unknown context buys the cart. */
export function checkoutKind(context: string, isPortfolioMode: boolean): Promise<CheckoutKind> {
  const candidates = [...(context === 'products' ? [] : [context]), ...(isPortfolioMode ? ['purchase-order'] : []), 'products'];
  return CHECKOUT_KINDS[candidates.find(candidate => Object.hasOwn(CHECKOUT_KINDS, candidate))!]!();
}
