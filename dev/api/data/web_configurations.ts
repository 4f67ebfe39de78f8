import { MERCHANTS, PORTFOLIO_ID, STORE_IDS } from './merchants.ts';

/** A promise that the server keeps, see shop/totals.ts. */
const WELCOME = 'Join us and get $10 off your first $50 with the coupon WELCOME10.';

const WINE_RED = {
  main_color: '#6d1f2f',
  alt_color: '#6d1f2f',
  background_color: '#ffffff',
  alt_back_color: '#f7f1e8',
  alt_header: '#2b1a1d',
  discount_banner_alt: '#ffffff',
  merchant_name_color: '#2b1a1d',
  buy_button_bg_color: '#6d1f2f',
};

const SEA_GREEN = {
  ...WINE_RED,
  main_color: '#0e6e6e',
  alt_color: '#0e6e6e',
  alt_back_color: '#eef6f5',
  alt_header: '#0b2e33',
  merchant_name_color: '#0b2e33',
  buy_button_bg_color: '#0e6e6e',
};

/** The green of the bar's own site. */
const FERN_GREEN = { ...SEA_GREEN, main_color: '#12604c', alt_color: '#12604c', alt_header: '#12382f', merchant_name_color: '#12382f', buy_button_bg_color: '#12604c' };

const BEHAVIOR = {
  dynamic_height: true,
  inline_store_front: false,
  new_product_page: true,
  display_only_price_rules: false,
  show_policies: true,
  show_search_filters: true,
  show_search_box: true,
  show_top_menu: true,
  show_check_availability_button: true,
  show_subscribe_to_back_to_stock: true,
  allow_stored_items: false,
  chat: true,
  allow_email_contact: true,
  allow_chat_contact: true,
  allow_google_pay: true,
  allow_apple_pay: true,
  enable_signup_captcha: false,
  use_list_as_default_view_type: false,
  enable_wine_club_checkout_redirection: false,
  enable_gift_card_checkout_redirection: false,
  enable_products_checkout_redirection: false,
  product_item_display_config: { show_favorite: true, show_rating: true },
  product_page_display_config: {
    show_rating: true,
    show_badges: true,
    show_favorite: true,
    show_modifiers: true,
    show_price_rules: true,
    show_offer_types: true,
    show_product_details: true,
    show_share_buttons: true,
    show_browse_categories: true,
    show_next_month_pricing: true,
  },
  side_buttons: ['cart', 'customerProfile', 'orderHistory', 'notifications', 'events', 'giftCards', 'wineClub'].map(name => ({ name, show: true })),
};

/** Where a site's configuration names no fonts, frames take that of the page. */
const FONTS = { body_font: 'Inter', heading_font: 'Playfair Display' };

type Colors = Record<string, string>;

function configuration(web_id: string, merchantIds: string[], colors: Colors, more: Record<string, unknown> = {}) {
  const merchants = MERCHANTS.filter(merchant => merchantIds.includes(String(merchant.id)));
  return {
    web_id,
    merchant_ids: merchants.map(merchant => merchant.id),
    merchant_configs: merchants.map(merchant => ({
      name: merchant.name,
      merchant,
      colors,
      signup_message: WELCOME,
      current_payment_gateway_name: merchant['current_payment_gateway_name'],
      require_billing_address: false,
    })),
    signup_error_message: 'We could not create your account. Please call the store.',
    age_verification: { enable: false },
    analytics: { google_tracker_ids: [], facebook_pixel_ids: [] },
    behavior_config: BEHAVIOR,
    ...more,
  };
}

/** The configurations by web id, as a merchant's page names it. */
export const WEB_CONFIGURATIONS = new Map(
  [
    configuration('demo', STORE_IDS, WINE_RED, FONTS),
    // A site that has a page for everything needs no buttons at its edge.
    configuration('hollow-oak', STORE_IDS, WINE_RED, {
      behavior_config: {
        ...BEHAVIOR,
        enable_wine_club_checkout_redirection: true,
        enable_gift_card_checkout_redirection: true,
        enable_products_checkout_redirection: true,
        side_buttons: [],
      },
    }),
    // A site whose two icons open the panels.
    configuration('ninth-and-fern', ['101'], FERN_GREEN, { behavior_config: { ...BEHAVIOR, side_buttons: [] } }),
    // Sites of one empty page, which open a product where they list it.
    configuration('one-line', ['101'], WINE_RED, { behavior_config: { ...BEHAVIOR, new_product_page: false } }),
    configuration('one-line-inline', ['101'], WINE_RED, {
      storefront_widget_url: '/inline',
      behavior_config: { ...BEHAVIOR, new_product_page: false, inline_store_front: true },
    }),
    configuration('one-line-portfolio', [PORTFOLIO_ID], SEA_GREEN, { behavior_config: { ...BEHAVIOR, use_list_as_default_view_type: true } }),
    configuration('demo-single', ['101'], WINE_RED, FONTS),
    configuration('demo-green', STORE_IDS, SEA_GREEN, { body_font: 'Lora', heading_font: 'Lora' }),
    configuration('demo-inline', STORE_IDS, WINE_RED, { behavior_config: { ...BEHAVIOR, inline_store_front: true } }),
    configuration('demo-age', STORE_IDS, WINE_RED, {
      age_verification: { enable: true, header: 'Are you 21 or older?', description: 'You must be of legal drinking age to enter.', redirect_link: 'https://www.responsibility.org' },
    }),
    configuration('demo-portfolio', [PORTFOLIO_ID], SEA_GREEN, {
      behavior_config: { ...BEHAVIOR, allow_stored_items: true, product_item_display_config: { show_favorite: true }, use_list_as_default_view_type: true },
      supplyLinkData: { allow_bill_and_store_release: true, allow_bill_and_store_store: true },
    }),
  ].map(entry => [entry.web_id, entry]),
);

/** The phone app shows the same stores, each under an app id of its own. */
const BOTTOM_MENU = [
  ['core', 'Home'],
  ['favorites', 'Favorites'],
  ['camera', 'Scan'],
  ['messages', 'Messages'],
  ['orderHistory', 'Orders'],
].map(([name, title], position) => ({ name, title, position, show: true }));

export function appConfiguration(bundle: string) {
  const { merchant_configs } = WEB_CONFIGURATIONS.get(bundle.endsWith('single') ? 'demo-single' : 'demo')!;
  return {
    ...FONTS,
    colors: WINE_RED,
    assets: { logo_path: '{api}/pictures/logos/101.svg' },
    app_configs: merchant_configs.map(({ merchant, colors, signup_message }) => ({
      app_id: `${bundle}.${merchant.id}`,
      merchant: { ...merchant, id: String(merchant.id) },
      assets: { logo_path: `{api}/pictures/logos/${merchant.id}.svg` },
      colors,
      signup_message,
      ping_stat_id: `ping-${merchant.id}`,
    })),
    age_verification: { enable: true, header: 'Are you over 21?', description: '' },
    behavior_config: { ...BEHAVIOR, side_menu_tabs: [], bottom_menu: true, bottom_menu_config: BOTTOM_MENU },
    signup_message: WELCOME,
    apple_sign_in_enabled: true,
    analytics: { google_tracker_ids: [], facebook_pixel_ids: [] },
    external_scripts: [],
  };
}
