import { updateFromConfig } from '../../platform/runtime/color_scheme';
import { ACTION_DEFINITIONS, findAction } from '../../common/actions/action_table';
import { type Performers } from '../../common/actions/perform';
import { type ListedProduct, type ProductRequest, type WidgetName } from '../../common/widget/widget_contracts';
import { BaseWidget } from '../base_widget';
import { type MessageName, type MessageSetters } from '../frames/framed_widget';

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
    this.registerMessages([...messages]);
    setTimeout(() => onReady?.());
  }

  /** Puts the element behind what the place holds. */
  protected show(key: string, inputs: object): HTMLElement {
    this.customElement = Object.assign(document.createElement(`ov-elements.${key}`), inputs);
    this.element!.append(this.customElement);
    return this.customElement;
  }

  /** Merchants put actions of their own into their content: `widget.openRecipeCallback = …` performs "openRecipe". */
  override _performAction(action: string, params: unknown): unknown {
    const own = findAction(action) ? undefined : this.callback(action);
    return own ? own(Object(params) as object) : super._performAction(action, params);
  }

  /** There is no page behind it. */
  override performAction({ action, params }: { action: string; params?: unknown }): void {
    void Promise.resolve(this._performAction(action, params)).catch((error: unknown) => console.error(error));
  }

  /** What a click in the element means. The merchant's page hears what it has a callback for, but for what ends here. */
  protected override performers(): Performers {
    const performers = super.performers();
    const { openURL, showMessage, useCoupon } = performers;
    const heard = ACTION_DEFINITIONS.map(({ name }) => [name, this.callback(name)]).filter(([, callback]) => callback);
    return {
      ...performers,
      ...(Object.fromEntries(heard) as Performers),
      openURL,
      showMessage,
      useCoupon,
      openProduct: product => this.callback('openProduct')?.(this.productRequest(product)),
    };
  }

  protected callback(name: string): ((request: object) => unknown) | undefined {
    return (this as unknown as Record<string, ((request: object) => unknown) | undefined>)[`${name}Callback`];
  }

  protected productRequest({ id, option }: ListedProduct): ProductRequest {
    return { product_id: id, option_id: option?.option_id };
  }
}
