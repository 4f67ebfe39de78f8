import { settings } from '../../../settings';
import { pageGlobal } from '../window/page_global';
import type { AnalyticsItem, AnalyticsPurchase, EventReport, ReportedProduct } from './analytics_records';
import { appendScript } from './service_script';

interface Pixel {
  (...command: unknown[]): void;
  callMethod?: (...command: unknown[]) => void;
  queue?: unknown[];
  push?: Pixel;
  loaded?: boolean;
  version?: string;
}

type PixelWindow = Window & { fbq?: Pixel; _fbq?: Pixel };

const CURRENCY = { currency: 'USD' };

/** Drives the Facebook pixel: the page's own when it has one. */
export class FacebookPixelTracker {
  pixelIds: string[] = [];

  addFacebookPixels(ids: string[], appId?: string): void {
    if (ids.length > 0) startPixel(window);
    const added = ids.filter(id => !this.pixelIds.includes(id));
    this.pixelIds = ids;
    // Each deployer of a page brings the same list.
    for (const id of added) {
      command('init', id);
      if (appId) command('set', 'mobileBridge', id, appId);
    }
  }

  trackView(): void {
    command('track', 'PageView');
  }

  productPage({ id, name, option }: ReportedProduct): void {
    this.forEachPixel('trackSingleCustom', 'ViewContent', {
      content_ids: [id],
      content_type: 'product',
      content_name: name,
      value: option?.price,
      ...CURRENCY,
    });
  }

  trackEvent({ action, category, label }: EventReport): void {
    this.forEachPixel('trackSingle', action, { category, label });
  }

  beginCheckout(items: AnalyticsItem[]): void {
    command('track', 'InitiateCheckout', listContents(items));
  }

  purchase({ total_amount, items }: AnalyticsPurchase): void {
    this.forEachPixel('trackSingle', 'Purchase', { ...CURRENCY, value: total_amount, ...listContents(items), content_type: 'product_group' });
  }

  subscriptionSuccess({ total_amount }: AnalyticsPurchase): void {
    this.forEachPixel('trackSingle', 'Subscribe', { ...CURRENCY, value: total_amount });
  }

  addToCart({ id, name, price }: AnalyticsItem): void {
    this.forEachPixel('trackSingleCustom', 'AddToCart', { content_name: name, content_type: 'product', value: price, content_ids: [id], ...CURRENCY });
  }

  removeFromCart({ name, price }: AnalyticsItem): void {
    this.forEachPixel('trackSingle', 'RemoveFromCart', { content_name: name, content_type: 'product', value: price, ...CURRENCY });
  }

  private forEachPixel(kind: 'trackSingle' | 'trackSingleCustom', event: string, parameters: Record<string, unknown>): void {
    for (const id of this.pixelIds) command(kind, id, event, parameters);
  }
}

/**
 * The pixel's library takes over the queue that it finds under these names. A page whose own pixel comes later, as after a
 * question for consent, takes what stands there for its own: so the names never come without the library.
 */
function startPixel(page: PixelWindow): void {
  if (pageGlobal('fbq') || !settings.facebookPixelScript) return;
  const queue: unknown[] = [];
  const pixel: Pixel = (...parts) => {
    if (pixel.callMethod) pixel.callMethod(...parts);
    else queue.push(parts);
  };
  page.fbq = Object.assign(pixel, { push: pixel, loaded: true, version: '2.0', queue });
  page._fbq = pageGlobal('_fbq') ?? pixel;
  appendScript('orvalia-widget-plugin-facebook-script', settings.facebookPixelScript);
}

function command(...parts: unknown[]): void {
  pageGlobal<Pixel>('fbq')?.(...parts);
}

function listContents(items: AnalyticsItem[] = []): Record<string, unknown> {
  return {
    contents: items.map(({ id, quantity }) => ({ id, quantity })),
    content_ids: items.map(({ id }) => id),
    num_items: items.reduce((sum, { quantity }) => sum + quantity, 0),
  };
}
