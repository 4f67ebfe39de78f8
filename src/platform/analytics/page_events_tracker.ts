import type { AnalyticsItem, AnalyticsPurchase, ReportedProduct } from './analytics_records';

/** Tells the merchant's own scripts, by events of the window. */
export class PageEventsTracker {
  purchase(purchase: AnalyticsPurchase): void {
    tellPage('OV_purchase', purchase);
  }

  addToCart(item: AnalyticsItem): void {
    tellPage('OV_addToCart', item);
  }

  removeFromCart(item: AnalyticsItem): void {
    tellPage('OV_removeFromCart', item);
  }

  productPage(product: ReportedProduct): void {
    tellPage('OV_productPage', product);
  }
}

export function tellPage(name: 'OV_purchase' | 'OV_addToCart' | 'OV_removeFromCart' | 'OV_productPage', detail: unknown): void {
  window.dispatchEvent(new CustomEvent(name, { detail }));
}
