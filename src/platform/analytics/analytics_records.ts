/** What is reported: one form for every source, shared by the dispatcher, the manager and the trackers. */

export interface AnalyticsItem {
  id: unknown;
  name?: string;
  list_name: string;
  brand: string;
  category: string;
  variant: string;
  list_position: number;
  quantity: number;
  price: unknown;
  google_business_vertical?: string;
  isKnownToPage?: boolean;
}

/** A completed order; a field that its kind of order doesn't know is absent. */
export interface AnalyticsPurchase {
  order_id: unknown;
  affiliation: unknown;
  total_amount?: unknown;
  tax?: unknown;
  items?: AnalyticsItem[];
}

/** A cart line or a product record with its chosen option. */
export interface ReportedProduct {
  id?: unknown;
  name?: string;
  quantity?: number;
  price?: unknown;
  option?: { price?: unknown };
  /** The page's own scripts have heard of it, and only trackers are left. */
  isKnownToPage?: boolean;
}

export interface ReportedLine {
  id?: unknown;
  name?: string;
  price?: unknown;
  quantity?: number;
}

export interface ViewReport {
  title?: string;
  host?: string;
  path?: string;
  search?: string;
  /** The path to report in place of `path`. */
  realPath?: string;
}

export interface EventReport {
  action: string;
  category?: string;
  label?: string | boolean;
  additionalParams?: Record<string, unknown>;
}

export interface TimingReport {
  name: string;
  value: number;
  category?: string;
  label?: string;
}

export interface ExceptionReport {
  description: string;
  fatal?: boolean;
}

export interface RawReport {
  action: string;
  data?: unknown;
}

export interface UserReport {
  id: unknown;
}

export interface DimensionReport {
  dimension: number;
  data: unknown;
}

/** Google Ads conversion tracking. */
export interface AdsTracker {
  id: string;
  sendTo: string;
}

/** Either form is in use: the dispatcher sends a bare list, the `analytics` facade a record. */
export type PixelIds = string[] | { ids?: string[] };

/** The actions of "Analytics_dispatchAction" and what each carries. */
export interface AnalyticsActions {
  initFacebook: PixelIds;
  setUserId: UserReport;
  addToCart: ReportedProduct;
  removeFromCart: AnalyticsItem;
  beginCheckout: AnalyticsItem[];
  purchase: AnalyticsPurchase;
  subscriptionSuccess: AnalyticsPurchase;
  trackView: ViewReport | string;
  /** The product as JSON text. */
  productPage: { product: string };
  openCart: ReportedLine[];
  trackEvent: EventReport;
  trackTiming: TimingReport;
  trackException: ExceptionReport;
  trackRaw: RawReport;
}

/** What advertising services want to know of everything that a shop sells. */
export const RETAIL = { google_business_vertical: 'retail' };

export function analyticsItem({ id, name, quantity }: Pick<ReportedProduct, 'id' | 'name' | 'quantity'>, price: unknown): AnalyticsItem {
  return {
    id,
    name,
    list_name: '',
    brand: '',
    category: '',
    variant: '',
    list_position: 1,
    quantity: quantity || 1,
    price,
  };
}
