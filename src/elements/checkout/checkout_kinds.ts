import { type MakeKind } from './checkout_kind';

/**
 * What can be bought, by the `context` of the checkout element. A new kind is a function that makes it, and a line here; its
 * code is loaded for those who buy it. "purchase-order" is the cart of a distributor's customer.
 */
const CHECKOUT_KINDS: Readonly<Record<string, () => Promise<MakeKind>>> = {
  products: () => import('./products/retail_checkout').then(file => file.retailCheckout),
  'purchase-order': () => import('./purchase_orders/purchase_checkout').then(file => file.purchaseCheckout),
  event: () => import('./direct_orders/ticket_checkout').then(file => file.ticketCheckout),
  'gift-card': () => import('./direct_orders/gift_card_checkout').then(file => file.giftCardCheckout),
  'wine-club': () => import('./clubs/club_checkout').then(file => file.clubCheckout),
  invoice: () => import('./invoices/invoice_checkout').then(file => file.invoiceCheckout),
};

/** An unknown context buys the cart, too. */
export function buysCart(context: string): boolean {
  return context === 'products' || !Object.hasOwn(CHECKOUT_KINDS, context);
}

export function checkoutKind(context: string, isPortfolioMode: boolean): Promise<MakeKind> {
  const candidates = [...(context === 'products' ? [] : [context]), ...(isPortfolioMode ? ['purchase-order'] : []), 'products'];
  return CHECKOUT_KINDS[candidates.find(candidate => Object.hasOwn(CHECKOUT_KINDS, candidate))!]!();
}
