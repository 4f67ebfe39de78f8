import { updateFromConfig } from '../../platform/runtime/color_scheme';
import { type Id } from '../../platform/records/product_records';
import { orvaliaWidget } from '../../platform/runtime/orvalia_widget';
import { type AppAction, findAction } from '../../common/action_names';
import { openableAddress } from '../../common/openable_address';
import { showToast } from '../../common/toasts/page_toast';
import { type ProductRequest, type WidgetName } from '../../common/widget/widget_contracts';
import { BaseWidget } from '../base_widget';
import { type MessageName, type MessageSetters } from '../frames/framed_widget';
import { performOnPage } from '../perform_on_page';

/** What elements leave to a page full of products. */
export const SHOP_REQUESTS = [
  'openProducts',
  'openProductSearch',
  'openProductsQuery',
  'openBasicCategory',
  'openCategory',
  'openEvent',
  'openProduct',
  'useCoupon',
] as const;

export interface InlineParams {
  disable_location_hash_sync?: boolean;
}

type Params = Record<string, unknown>;

/**
 * Makes the class of a widget that is no frame but a custom element in the merchant's page. Its maker hears the shopper's
 * wishes by the same callbacks as from a frame: `class CartPage extends inlineWidget('CartPage', SHOP_REQUESTS) {}`.
 */
export function inlineWidget<Name extends WidgetName, Message extends MessageName<Name> = never>(name: Name, messages: readonly Message[] = []) {
  return class extends InlineWidget<Name> {
    constructor(element: Element, params?: InlineParams, onReady?: () => void) {
      super(name, messages, element, params, onReady);
    }
  } as unknown as new (element: Element, params?: InlineParams, onReady?: () => void) => InlineWidget<Name> & MessageSetters<Name, Message>;
}

export class InlineWidget<Name extends WidgetName> extends BaseWidget<Name> {
  customElement?: HTMLElement;

  /** `onReady` runs once, after the constructor. */
  constructor(name: Name, messages: readonly MessageName<Name>[], element: Element, params?: InlineParams, onReady?: () => void) {
    // Elements in the parameters are no plain data, and nobody is there to be sent any.
    super({ name, element, inline_widget: true, without_handshake: true, initialization_params: params });
    updateFromConfig(BaseWidget.getColorScheme());
    orvaliaWidget().__currentWidgetName = name;
    this.registerMessages([...messages]);
    setTimeout(() => onReady?.());
  }

  /** Puts the element behind what the place holds. */
  protected show(key: string, inputs: object): HTMLElement {
    this.customElement = Object.assign(document.createElement(`ov-elements.${key}`), inputs);
    this.element!.append(this.customElement);
    return this.customElement;
  }

  /** What a click in the element means, by any name that merchants' content has for it. */
  override _performAction(name: string, given?: unknown): void {
    const params = Object(given) as Params;
    const action = findAction(name)?.name ?? name;
    const callback = (this as unknown as Record<string, ((data: unknown) => void) | undefined>)[`${action}Callback`];
    if (action === 'openProduct') callback?.(this.productRequest(params));
    else if (action === 'openURL' && params['url']) this.openURL(params);
    else if (action === 'showMessage') showToast(String(params['message']), { isError: /^error$/i.test(String(params['type'])) });
    else if (action === 'useCoupon') this.useCoupon(String(params['coupon_name']));
    else if (action === 'performNestedActions') for (const { type, params: own } of (params['actions'] ?? []) as AppAction[]) this._performAction(type, own);
    else if (callback) callback(params);
    else if (!performOnPage(action, params, () => this.cartStore) && action !== 'noAction')
      console.error('Could not find action implementation for', name, params);
  }

  protected productRequest({ id, option }: Params): ProductRequest {
    return { product_id: id as Id, option_id: (option as { option_id?: Id } | null | undefined)?.option_id };
  }

  protected openURL({ url }: Params): void {
    const address = openableAddress(url);
    if (address) window.open(address, '_blank', 'noopener');
  }

  private useCoupon(name: string): void {
    this.cartStore.useCoupon(name);
    // Without a cart frame nobody keeps it until the checkout, which is another page.
    showToast(orvaliaWidget().cart ? `The coupon ${name} was added to this order!` : `Enter the coupon ${name} at the checkout.`);
  }
}
