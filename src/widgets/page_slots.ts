/**
 * What deployers leave on `orvaliaWidget` and find there, whoever made it: buttons, panels and the widgets inside.
 * A side button named "events" is kept as `eventsButton` and opens `eventsContainer`.
 */
import { orvaliaWidget } from '../platform/runtime/orvalia_widget';
import { type BuyButton } from './buttons/buy_button';
import { type CartButton } from './buttons/cart_button';
import { type MenuButton } from './buttons/menu_button';
import { type Container } from './container';
import { type CartWidget } from './frames/cart_widget';
import { type CustomerProfileWidget } from './frames/customer_profile_widget';

declare module '../platform/runtime/orvalia_widget' {
  interface OrvaliaWidget {
    BuyButton?: typeof BuyButton;
    MenuButton?: typeof MenuButton;
    CartButton?: typeof CartButton;
    cartButton?: CartButton;
    cart?: CartWidget;
    cartContainer?: Container;
    customerProfile?: CustomerProfileWidget;
    customerProfileContainer?: Container;
  }
}

/** What all panels' widgets have in common. */
interface PanelWidget {
  customerChanged?(customer: unknown): unknown;
  opened?(): unknown;
}

type Slots = Record<`${string}Button`, BuyButton | undefined> &
  Record<`${string}Container`, Container | undefined> &
  Record<'notifications' | 'orderHistory' | 'wineClub' | 'wineClubWidget', PanelWidget | undefined>;

/** The same global, for slots whose names are put together. */
export function pageSlots(): Slots {
  return orvaliaWidget() as unknown as Slots;
}
