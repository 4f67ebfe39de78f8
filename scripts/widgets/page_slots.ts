/**
 * What deployers leave on `orvaliaWidget` and find there, whoever made it: buttons, panels and the widgets inside.
 * A side button named "events" is kept as `eventsButton` and opens `eventsContainer`.
 */
import { orvaliaWidget } from '../../web_platform/runtime/orvalia_widget';
import { type Container } from './container';
import { type WidgetColors } from '../common/widget/widget_contracts';

/** A button on the merchant's page itself, outside any frame. */
export interface PageButton {
  onClick(callback: () => void): void;
  setColorScheme(colors: WidgetColors): void;
}

export interface PageCartButton extends PageButton {
  hide(): void;
  listenToCartChanges(status: boolean): void;
}

export interface MenuButtonSettings {
  icon_id: string;
  button_id: string;
  button_key: string;
  position?: number;
}

declare module '../../web_platform/runtime/orvalia_widget' {
  interface OrvaliaWidget {
    BuyButton?: { getRegisteredButtons(): PageButton[] };
    MenuButton?: new (element: Element, settings: MenuButtonSettings) => PageButton;
    CartButton?: new (element: Element) => PageCartButton;
    cartButton?: PageCartButton;
    cart?: { goToCheckout(): Promise<unknown>; enableExternalCheckout(path?: string): unknown };
    cartContainer?: Container;
  }
}

type Slots = Record<`${string}Button`, PageButton | undefined> & Record<`${string}Container`, Container | undefined>;

/** The same global, for slots whose names are put together. */
export function pageSlots(): Slots {
  return orvaliaWidget() as unknown as Slots;
}
