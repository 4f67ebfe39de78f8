import { type MerchantRecord } from '../records/merchant_model';

/** A merchant's site as the server describes it in `web_data/<web_id>.json`. */
export interface WebConfiguration {
  web_id?: string;
  merchant_configs?: MerchantConfiguration[];
  merchant_ids?: (string | number)[];
  /** The colours of a whole chain. Each store may have its own. */
  colors?: Record<string, string>;
  body_font?: string;
  heading_font?: string;
  behavior_config?: BehaviorConfiguration;
  signup_error_message?: string;
  storefront_widget_url?: string;
  age_verification?: AgeVerificationConfiguration;
  analytics?: AnalyticsConfiguration;
  google_ads?: GoogleAdsConfiguration;
  supplyLinkData?: SupplyLinkData;
}

export interface AgeVerificationConfiguration {
  enable?: boolean;
  header?: string;
  description?: string;
  /** Where a visitor under age is sent. */
  redirect_link?: string;
}

export interface AnalyticsConfiguration {
  /** False on an older page that names no trackers. */
  enable?: boolean;
  google_tracker_ids?: string[];
  facebook_pixel_ids?: string[];
}

export interface GoogleAdsConfiguration {
  sales_conversion_tracker_id?: string;
  sales_conversion_send_to?: string;
}

/** One store of the site. */
export interface MerchantConfiguration {
  merchant: MerchantRecord;
  name?: string;
  colors?: Record<string, string>;
  signup_message?: string;
  current_payment_gateway_name?: string;
  require_billing_address?: boolean;
}

export interface BehaviorConfiguration {
  dynamic_height?: boolean;
  inline_store_front?: boolean;
  enable_wine_club_checkout_redirection?: boolean;
  enable_gift_card_checkout_redirection?: boolean;
  enable_products_checkout_redirection?: boolean;
  new_product_page?: boolean;
  display_only_price_rules?: boolean;
  show_policies?: boolean;
  show_search_filters?: boolean;
  product_page_display_config?: Record<string, unknown> | null;
  product_item_display_config?: Record<string, unknown> | null;
  chat?: boolean;
  allow_email_contact?: boolean;
  allow_chat_contact?: boolean;
  show_top_menu?: boolean;
  show_search_box?: boolean;
  show_check_availability_button?: boolean;
  show_subscribe_to_back_to_stock?: boolean;
  allow_stored_items?: boolean;
  side_buttons?: unknown;
  allow_google_pay?: boolean;
  allow_apple_pay?: boolean;
  enable_signup_captcha?: boolean;
  use_list_as_default_view_type?: boolean;
  [name: string]: unknown;
}

export type SupplyLinkData = Record<string, unknown>;
