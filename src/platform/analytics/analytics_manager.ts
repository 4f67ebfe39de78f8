import { generateGUID } from '../client/guid';
import {
  analyticsItem,
  type AdsTracker,
  type AnalyticsItem,
  type AnalyticsPurchase,
  type ReportedLine,
  type DimensionReport,
  type EventReport,
  type ExceptionReport,
  type PixelIds,
  type RawReport,
  type ReportedProduct,
  type TimingReport,
  type UserReport,
  type ViewReport,
} from './analytics_records';
import { FacebookPixelTracker } from './facebook_pixel_tracker';
import { FirebaseAnalyticsTracker } from './firebase_analytics_tracker';
import { GoogleAnalyticsTracker, type GoogleTracker } from './google_analytics_tracker';
import { PageEventsTracker } from './page_events_tracker';

type Task = () => void;

/**
 * The one place where reports leave for outside services.
 *
 * Reports to Google and Facebook wait until that service was given its ids, then go out in their order.
 * A service that fails is a line in the console; neither the shop nor the other services notice.
 */
export class AnalyticsManager {
  readonly googleMobileAnalytics = new FirebaseAnalyticsTracker();
  readonly facebookAnalytics = new FacebookPixelTracker();
  readonly orvaliaAnalytics = new PageEventsTracker();
  googleAnalytics: GoogleTracker = new GoogleAnalyticsTracker();

  googleQueue: Task[] = [];
  facebookQueue: Task[] = [];
  googleTrackerActive = false;
  facebookTrackerActive = false;

  switchToMobile(): void {
    this.googleAnalytics = this.googleMobileAnalytics;
  }

  addGoogleTrackers(ids?: string[]): void {
    attempt(() => this.googleAnalytics.addGoogleTrackers(ids));
    this.googleTrackerActive = true;
    flush(this.googleQueue);
  }

  addGoogleAdsTrackers(trackers: AdsTracker[]): void {
    attempt(() => this.googleAnalytics.addGoogleAdsTrackers(trackers));
  }

  /** Without a list the pixels in use stay. */
  addFacebookPixels(pixels?: PixelIds, appId?: string): void {
    const ids = Array.isArray(pixels) ? pixels : pixels?.ids;
    if (ids) attempt(() => this.facebookAnalytics.addFacebookPixels(ids, appId));
    this.facebookTrackerActive = true;
    flush(this.facebookQueue);
  }

  setDimension(dimension: DimensionReport): void {
    this.toGoogle(google => google.setDimension(dimension));
  }

  setUserId(user: UserReport): void {
    this.toGoogle(google => google.setUserId(user));
  }

  trackTiming(timing: TimingReport): void {
    this.toGoogle(google => google.trackTiming(timing));
  }

  trackException(exception: ExceptionReport): void {
    this.toGoogle(google => google.trackException(exception));
  }

  trackRaw(raw: RawReport): void {
    this.toGoogle(google => google.trackRaw(raw));
  }

  trackView(view: ViewReport | string): void {
    const completed = completeView(view);
    this.toGoogle(google => google.trackView(completed));
    this.toFacebook(facebook => facebook.trackView());
  }

  productPage({ product: text }: { product: string }): void {
    const product = JSON.parse(text) as ReportedProduct;
    this.toFacebook(facebook => facebook.productPage(product));
    this.toGoogle(google => google.productPage(product));
    attempt(() => this.orvaliaAnalytics.productPage(product));
  }

  trackEvent(event: EventReport): void {
    this.toGoogle(google => google.trackEvent(event));
    // Facebook hears of it by its own kind of report, see addToCart().
    if (event.action !== 'addToCart') this.toFacebook(facebook => facebook.trackEvent(event));
  }

  addToCart(product: ReportedProduct): void {
    const item = analyticsItem(product, String(product.price ?? product.option?.price ?? ''));
    this.toGoogle(google => google.addToCart(item));
    this.toFacebook(facebook => facebook.addToCart(item));
    if (!product.isKnownToPage) attempt(() => this.orvaliaAnalytics.addToCart(item));
  }

  removeFromCart({ isKnownToPage, ...item }: AnalyticsItem): void {
    this.toGoogle(google => google.removeFromCart(item));
    this.toFacebook(facebook => facebook.removeFromCart(item));
    if (!isKnownToPage) attempt(() => this.orvaliaAnalytics.removeFromCart(item));
  }

  openCart(lines: ReportedLine[]): void {
    this.toGoogle(google => google.openCart(lines));
  }

  beginCheckout(items: AnalyticsItem[]): void {
    this.toGoogle(google => google.beginCheckout(items));
    this.toFacebook(facebook => facebook.beginCheckout(items));
  }

  purchase(purchase: AnalyticsPurchase): void {
    this.toGoogle(google => google.purchase(purchase));
    this.toFacebook(facebook => facebook.purchase(purchase));
    attempt(() => this.orvaliaAnalytics.purchase(purchase));
  }

  subscriptionSuccess(purchase: AnalyticsPurchase): void {
    // A membership goes by the name of its plan. Google counts each number once, so all members after the first would be lost.
    const numbered = { ...purchase, order_id: `${String(purchase.order_id)} ${generateGUID()}` };
    this.toGoogle(google => google.purchase(numbered));
    this.toFacebook(facebook => facebook.subscriptionSuccess(purchase));
    attempt(() => this.orvaliaAnalytics.purchase(purchase));
  }

  trackWebsiteType(type: string, extra: Record<string, unknown> = {}): void {
    attempt(() => this.googleAnalytics.trackWebsiteType(type, extra));
  }

  /** The tracker is taken when the report goes out: what waited for a phone's start goes to the phone's service. */
  private toGoogle(report: (google: GoogleTracker) => void): void {
    const task = () => report(this.googleAnalytics);
    if (this.googleTrackerActive) attempt(task);
    else this.googleQueue.push(task);
  }

  private toFacebook(report: (facebook: FacebookPixelTracker) => void): void {
    const task = () => report(this.facebookAnalytics);
    if (this.facebookTrackerActive) attempt(task);
    else this.facebookQueue.push(task);
  }
}

function flush(queue: Task[]): void {
  for (const task of queue.splice(0)) attempt(task);
}

function attempt(task: Task): void {
  try {
    task();
  } catch (error) {
    console.error('An analytics service failed:', error);
  }
}

/** A view that names no host is the page's own: only its title, and the path to report, are taken from it. */
function completeView(view: ViewReport | string): ViewReport {
  if (typeof view !== 'string' && view.host) return view;
  const { title, realPath }: ViewReport = typeof view === 'string' ? { title: view } : view;
  const { hostname, pathname, search } = window.location;
  return { title, host: hostname, path: pathname, search, realPath };
}
