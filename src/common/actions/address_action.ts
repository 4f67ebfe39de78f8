import { findAction, type ActionName, type AppAction } from './action_table';
import { escapeMarkup } from '../filters/escape_markup';

/**
 * What a link may do to a shopper who follows it. Anybody can write one, so it shows things and fills the cart, and
 * neither sends requests or the shopper elsewhere, nor changes the store under a cart.
 */
const HARMLESS: readonly ActionName[] = [
  'openProduct',
  'openProductSearch',
  'useCoupon',
  'openBasicCategory',
  'openProductsQuery',
  'goToState',
  'openCategory',
  'openProducts',
  'openEvent',
  'openConsumerPage',
  'showMessage',
  'addToCart',
  'noAction',
];

/** What a link to a shop may do: show something of it, or bring a coupon. */
const SHOP_LINKS: readonly ActionName[] = [
  'openProduct',
  'openProductSearch',
  'openProducts',
  'openProductsQuery',
  'openBasicCategory',
  'openCategory',
  'useCoupon',
];

/** `readAddressAction` for the address of a whole shop. */
export function readShopAction(text: string | null | undefined): ReturnType<typeof readAddressAction> {
  const request = readAddressAction(text);
  return request && SHOP_LINKS.includes(findAction(request.action)!) ? request : undefined;
}

/** Reads the action that a page's address carries under "performAction"; none for one that a link may not run. */
export function readAddressAction(text: string | null | undefined): { action: string; params: Record<string, unknown> } | undefined {
  try {
    const { action, params = {} } = JSON.parse(decodeURIComponent(text ?? ''), withPlainMessage) as { action: string; params?: Record<string, unknown> };
    return isHarmless({ type: action, params }) ? { action, params } : undefined;
  } catch {
    return undefined; // Not written by us.
  }
}

/** Messages are drawn as markup, with which a stranger could paint a page of the shop. */
function withPlainMessage(key: string, value: unknown): unknown {
  return key === 'message' ? escapeMarkup(String(value)) : value;
}

function isHarmless({ type, params }: AppAction): boolean {
  const name = findAction(type);
  if (name === 'performNestedActions') return Array.isArray(params?.['actions']) && (params['actions'] as AppAction[]).every(isHarmless);
  return name !== undefined && HARMLESS.includes(name);
}
