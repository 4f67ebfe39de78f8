/** What the app is until its merchant's configuration has come, and where that says nothing. */
import { type MenuTab } from '../menus/menu_tab';

export interface AgeCheck {
  readonly enable: boolean;
  readonly header: string;
  readonly description: string;
}

export const DEFAULT_AGE_QUESTION: AgeCheck = { enable: true, header: 'Are you over 21?', description: '' };

/** The side menu's tabs by name: title, and what differs from a tab that is shown. */
const SIDE_MENU: readonly (readonly [name: string, title: string, more?: Partial<MenuTab>])[] = [
  ['core', 'Home'],
  ['checkout', 'Cart'],
  ['orderHistory', 'Order History'],
  ['camera', 'Scan', { show: false }],
  ['store', 'Store Info'],
  ['recipes', 'Recipes'],
  ['allStores', 'Switch Store', { show: false }],
  ['profile', 'Profile', { divider: true }],
  ['messages', 'Notifications'],
  ['events', 'Events'],
  ['favorites', 'My Favorites'],
  ['wineClub', 'Wine Club', { show: false }],
  ['giftCard', 'Gift Cards'],
  ['share', 'Invite Friends', { show: false }],
  ['rateUs', 'Rate Us', { show: false, divider: true }],
  ['settings', 'Settings'],
  ['about', 'About'],
];

export const DEFAULT_SIDE_MENU: readonly MenuTab[] = SIDE_MENU.map(([name, title, more], position) => ({ name, title, show: true, position, ...more }));

/** Switches that are off until the merchant says otherwise. Those that nobody names are on. */
export const DEFAULT_BEHAVIOR: Readonly<Record<string, unknown>> = {
  merchant_logo: false,
  chat: false,
  bottom_menu: false,
  show_check_availability_button: false,
  product_item_display_config: { show_favorite: true, show_rating: true },
  product_page_display_config: {
    show_badges: true,
    show_browse_categories: true,
    show_favorite: true,
    show_modifiers: true,
    show_next_month_pricing: true,
    show_offer_types: true,
    show_price_rules: true,
    show_product_details: true,
    show_rating: true,
    show_share_buttons: true,
  },
};
