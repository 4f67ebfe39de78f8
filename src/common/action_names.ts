/**
 * What a click on merchant-designed content may do. Banners, badges, notifications and page pieces carry
 * {type, params}, where `type` is a name or an alias from this table; screens of every kind perform them.
 */
export interface ActionDefinition {
  name: ActionName;
  /** Caption of a button that stands for the action; may be empty. */
  title: string;
  /** Older names that content still carries. */
  aliases: readonly string[];
}

export interface AppAction {
  type: string;
  params?: Record<string, unknown>;
}

const ACTIONS = {
  performNestedActions: ['Open', 'perform_nested_actions'],
  openProduct: ['Open Product', 'open_product', 'product_page'],
  openProductSearch: ['View Products', 'open_product_search', 'product_search'],
  openURL: ['Open URL', 'url', 'openInSameWindow'],
  useCoupon: ['Use Coupon', 'use_coupon', 'coupon'],
  openBasicCategory: ['View Products', 'open_basic_category', 'basic_category_page'],
  openProductsQuery: ['View Products', 'open_products_query'],
  goToState: ['Open Page', 'go_to_state', 'go_to_page'],
  openCategory: ['Open Page', 'open_category'],
  openProducts: ['View Products', 'query_products'],
  openEvent: ['Open Event', 'open_event', 'event_page'],
  openConsumerPage: ['Open Page', 'open_consumer_page'],
  changeMerchant: ['Change Merchant', 'change_merchant'],
  showMessage: ['Show Message', 'show_message'],
  addToCart: ['Add to Cart', 'add_to_cart'],
  postToURL: ['Submit', 'post_to_url'],
  noAction: ['', 'no_action'],
} as const satisfies Record<string, readonly [title: string, ...aliases: string[]]>;

export type ActionName = keyof typeof ACTIONS;

export const ACTION_DEFINITIONS: readonly ActionDefinition[] = Object.entries(ACTIONS).map(([name, [title, ...aliases]]) => ({
  name: name as ActionName,
  title,
  aliases,
}));

/** The action that a name or alias means, letter case included. */
export function findAction(nameOrAlias: string): ActionDefinition | undefined {
  return ACTION_DEFINITIONS.find(({ name, aliases }) => name === nameOrAlias || aliases.includes(nameOrAlias));
}
