import type { AnalyticsItem, AnalyticsPurchase, ReportedProduct } from './analytics_records';

/** Tells the merchant's own scripts, by events of the window. */
export class PageEventsTracker {
  purchase(purchase: AnalyticsPurchase): void {
    dispatch('OV_purchase', purchase);
  }

  addToCart(item: AnalyticsItem): void {
    dispatch('OV_addToCart', item);
  }

  removeFromCart(item: AnalyticsItem): void {
    dispatch('OV_removeFromCart', item);
  }

  productPage(product: ReportedProduct): void {
    dispatch('OV_productPage', product);
  }
}

function dispatch(name: string, detail: unknown): void {
  window.dispatchEvent(new CustomEvent(name, { detail }));
}
