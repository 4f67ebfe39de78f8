import { sarvik } from '../client/sarvik';
import { withinPatience } from '../client/within_patience';
import { isMainWindow } from '../runtime/page_utilities';
import { callRemote, notifyRemote } from '../runtime/remote_calls';
import { analyticsItem, type AnalyticsActions, type AnalyticsItem, type ReportedLine, type RawReport, type ReportedProduct } from './analytics_records';

const REPORT_PATIENCE_MS = 1000;

declare module '../client/sarvik' {
  interface SarvikClient {
    AnalyticsDispatcher: typeof AnalyticsDispatcher;
  }
}

interface Subscription {
  id: unknown;
  plan_name: string;
  total_amount: unknown;
}

interface PricedRecord {
  id: unknown;
  price: unknown;
}

interface ReportedCart {
  merchantId: unknown;
  getProductsList(): ReportedProduct[];
}

interface ReportedOrder {
  id: unknown;
  total_amount?: unknown;
  tax_amount?: unknown;
}

/** Reports what happens in a shop, from any window, to the one that holds the analytics manager. Merchants' scripts hear what can't be reported. */
export class AnalyticsDispatcher {
  initFacebook(pixelIds: string[]): void {
    send('initFacebook', pixelIds);
  }

  addToCart(product: ReportedProduct): void {
    send('addToCart', productItem(product));
  }

  removeFromCart(product: ReportedProduct): void {
    send('removeFromCart', productItem(product));
  }

  beginCheckout(products: ReportedProduct[]): void {
    send('beginCheckout', products.map(productItem));
  }

  beginSubscriptionCheckout({ id, plan_name, total_amount }: Subscription): void {
    send('beginCheckout', [analyticsItem({ id, name: plan_name }, total_amount)]);
  }

  beginGiftCardCheckout({ id, price }: PricedRecord): void {
    send('beginCheckout', [analyticsItem({ id, name: 'Gift Card' }, price)]);
  }

  beginEventCheckout({ id, title, price }: PricedRecord & { title?: string }): void {
    send('beginCheckout', [analyticsItem({ id, name: title }, price)]);
  }

  purchase(cart: ReportedCart, order: ReportedOrder): void {
    const items: AnalyticsItem[] = [];
    try {
      for (const product of cart.getProductsList()) items.push(productItem(product));
    } catch (error) {
      // The order stands whatever its lines look like, so it is reported with those that could be read.
      console.error(`Failed adding products to transaction analytics: ${JSON.stringify(String(error))}`);
    }
    send('purchase', { order_id: order.id, affiliation: cart.merchantId, total_amount: order.total_amount, tax: order.tax_amount, items });
  }

  subscriptionSuccess({ plan_name, total_amount }: Subscription): void {
    send('subscriptionSuccess', { order_id: plan_name, affiliation: 'Subscription', total_amount, items: [] });
  }

  /** Both take the order and not what was bought: services count each number once. */
  giftCardPurchase(order: { id: unknown }, totalAmount?: unknown): void {
    send('purchase', { order_id: order.id, affiliation: 'GiftCard', ...(totalAmount !== undefined && { total_amount: totalAmount }), items: [] });
  }

  eventPurchase(order: { id: unknown }, totalAmount: unknown): void {
    send('purchase', { order_id: order.id, affiliation: 'Event', total_amount: totalAmount, items: [] });
  }

  setUserId(id: unknown): void {
    send('setUserId', { id });
  }

  trackView(title: string, path?: string, host?: string): void {
    send('trackView', { title, path, host });
  }

  /** Takes the product as JSON text. */
  productPage(product: string): void {
    send('productPage', { product });
  }

  openCart(lines: ReportedLine[]): void {
    // A product model works out its name and price when asked, which would not survive the way to another window.
    send(
      'openCart',
      lines.map(line => ({ ...line, name: line.name, price: line.price })),
    );
  }

  trackEvent(category: string, action: string, label?: string | boolean): void {
    send('trackEvent', { action, category, label });
  }

  trackTiming(name: string, value: number, category?: string, label?: string): void {
    send('trackTiming', { name, value, category, label });
  }

  trackException(description: string, isFatal?: boolean): void {
    send('trackException', { description, ...(isFatal !== undefined && { fatal: isFatal }) });
  }

  trackRaw(data: RawReport): void {
    send('trackRaw', data);
  }
}

/**
 * Reports as our own screens make them: a bottle that the store no longer sells has no price, and is left out. Statistics keep
 * nobody from buying the rest.
 */
export class ShopReports extends AnalyticsDispatcher {
  override addToCart(product: ReportedProduct): void {
    if (hasPrice(product)) super.addToCart(product);
  }

  override removeFromCart(product: ReportedProduct): void {
    if (hasPrice(product)) super.removeFromCart(product);
  }

  override beginCheckout(products: ReportedProduct[]): void {
    super.beginCheckout(products.filter(hasPrice));
  }

  override purchase(cart: ReportedCart, order: ReportedOrder): void {
    super.purchase({ merchantId: cart.merchantId, getProductsList: () => cart.getProductsList().filter(hasPrice) }, order);
  }
}

/** What a page reports before it leaves is lost with it. An action that nobody knows is answered when all before it were performed. */
export async function allReported(): Promise<void> {
  const last = callRemote('Analytics_dispatchAction', { action_name: 'allReported', action_params: {} }, isMainWindow());
  // On some pages nobody reports.
  await withinPatience(last, REPORT_PATIENCE_MS).catch(() => undefined);
}

export function installAnalyticsDispatcher(): void {
  sarvik().AnalyticsDispatcher = AnalyticsDispatcher;
}

function send<Name extends keyof AnalyticsActions>(name: Name, params: AnalyticsActions[Name]): void {
  notifyRemote('Analytics_dispatchAction', { action_name: name, action_params: params ?? {} }, isMainWindow());
}

function hasPrice({ option }: ReportedProduct): boolean {
  return option?.price != null;
}

function productItem(product: ReportedProduct): AnalyticsItem {
  if (!hasPrice(product)) throw new Error(`The product ${String(product.id)} has no option with a price to report.`);
  const item = analyticsItem(product, String(product.option!.price));
  return product.isKnownToPage ? { ...item, isKnownToPage: true } : item;
}
