import {
  mdiAccountGroupOutline,
  mdiAccountOutline,
  mdiBankOutline,
  mdiChartBoxOutline,
  mdiCreditCardOutline,
  mdiFormatListBulleted,
  mdiHeartOutline,
  mdiInvoiceTextOutline,
  mdiMapMarkerOutline,
  mdiPackageVariantClosed,
  mdiReceiptTextOutline,
  mdiShoppingOutline,
  mdiShuffleVariant,
  mdiStorefrontOutline,
  mdiTimelineClockOutline,
  mdiGlassWine,
  mdiPackageVariant,
} from '@mdi/js';

/** Whose site the profile stands on. */
export type BusinessType = 'merchant' | 'distributor' | 'supplier';

export interface ProfileMenuOption {
  /** Names the section in the page's address and, in words, in the menu. */
  key: string;
  icon: string;
  visibility: readonly BusinessType[];
  subOptions?: readonly ProfileMenuOption[];
  /** Reached by a link of another section only. */
  isHiddenFromMenu?: boolean;
}

const MERCHANT = ['merchant'] as const;
const DISTRIBUTOR = ['distributor'] as const;
const BOTH = ['merchant', 'distributor'] as const;
const ORDER_ICON = mdiShoppingOutline;
const INVOICE_ICON = mdiInvoiceTextOutline;

export const MY_LISTS = 'my_lists';
export const STORED_ITEMS = 'stored_items';

/** The sections of the profile page, in the order of its menu. The first that a site has is the one that opens. */
export const PROFILE_SECTIONS: readonly ProfileMenuOption[] = [
  { key: 'account_details', icon: mdiStorefrontOutline, visibility: DISTRIBUTOR },
  { key: 'my_details', icon: mdiAccountOutline, visibility: ['merchant', 'distributor', 'supplier'] },
  { key: 'order_history', icon: ORDER_ICON, visibility: BOTH },
  {
    key: 'item_status',
    icon: mdiTimelineClockOutline,
    visibility: DISTRIBUTOR,
    subOptions: [
      { key: 'backordered_items', icon: mdiPackageVariantClosed, visibility: DISTRIBUTOR },
      { key: STORED_ITEMS, icon: mdiPackageVariant, visibility: DISTRIBUTOR },
    ],
  },
  { key: 'payment_methods', icon: mdiCreditCardOutline, visibility: ['supplier'] },
  { key: 'users', icon: mdiAccountGroupOutline, visibility: DISTRIBUTOR },
  {
    key: 'billing',
    icon: mdiReceiptTextOutline,
    visibility: ['distributor', 'merchant'],
    subOptions: [
      { key: 'banking', icon: mdiBankOutline, visibility: DISTRIBUTOR },
      { key: 'invoices', icon: INVOICE_ICON, visibility: BOTH },
      { key: 'payment_methods', icon: mdiCreditCardOutline, visibility: MERCHANT },
      { key: 'reporting', icon: mdiChartBoxOutline, visibility: DISTRIBUTOR },
      { key: 'invoice_item', icon: INVOICE_ICON, visibility: DISTRIBUTOR, isHiddenFromMenu: true },
    ],
  },
  { key: 'addresses', icon: mdiMapMarkerOutline, visibility: ['merchant', 'supplier'] },
  { key: 'store_credit', icon: mdiTimelineClockOutline, visibility: MERCHANT },
  // The customer's lists stand below this one, as its sub-options.
  { key: MY_LISTS, icon: mdiFormatListBulleted, visibility: BOTH },
  { key: 'my_subscriptions', icon: mdiGlassWine, visibility: MERCHANT },
  { key: 'order_history_item', icon: ORDER_ICON, visibility: BOTH, isHiddenFromMenu: true },
  { key: 'invoice_item', icon: INVOICE_ICON, visibility: BOTH, isHiddenFromMenu: true },
  { key: 'switch_account', icon: mdiShuffleVariant, visibility: DISTRIBUTOR, isHiddenFromMenu: true },
];

/** "stored_items" is a section of its own. */
export function productListOptions(lists: readonly { list_name: string }[]): ProfileMenuOption[] {
  return lists
    .filter(({ list_name }) => list_name !== STORED_ITEMS)
    .map(({ list_name }) => ({ key: list_name, icon: list_name === 'favorites' ? mdiHeartOutline : mdiFormatListBulleted, visibility: BOTH }));
}
