/**
 * Publishes widgets and deployers on `orvaliaWidget`. A second script replaces the classes; what the page holds stays.
 *
 * - A widget that shows a page of the widget host extends what `framedWidget()` makes; its calls are a row in
 *   `common/widget/widget_contracts.ts`. One that is a custom element in the merchant's page extends `inlineWidget()`.
 * - A deployer extends `Deployer`, or `ShopDeployer` when its page is about products. Its constructor names its switches,
 *   `place()` makes its widget.
 *
 * Both are added to the lists below, and to `OrvaliaWidget` at the end of their own files.
 */
import { installCartManager } from '../platform/cart/install_cart_manager';
import { layersOfPage } from '../platform/runtime/layers';
import { orvaliaWidget } from '../platform/runtime/orvalia_widget';
import { WIDGETS_ARE_THERE } from '../platform/runtime/platform_ready';
import { installWebStorageProvider } from '../platform/runtime/web_storage_provider';
import { AgeVerificationWidget } from './age_verification_widget';
import { CheckStoreAvailabilityWidget } from './availability/check_store_availability_widget';
import { askAboutOtherStores } from './ask_about_other_stores';
import { BaseWidget } from './base_widget';
import { BuyButton } from './buttons/buy_button';
import { CartButton } from './buttons/cart_button';
import { MenuButton } from './buttons/menu_button';
import { Container } from './container';
import { Cube } from './cube';
import { AgeVerification } from './deployers/age_verification';
import { CartAndProfile } from './deployers/cart_and_profile';
import { CartPage } from './deployers/cart_page';
import { Chat } from './deployers/chat';
import { Checkout } from './deployers/checkout';
import { Containers } from './deployers/containers';
import { CorporateOrders } from './deployers/corporate_orders';
import { CustomerProfileIcon } from './deployers/customer_profile_icon';
import { Events } from './deployers/events';
import { GiftCards } from './deployers/gift_cards';
import { MainWineClub } from './deployers/main_wine_club';
import { OrderHistory } from './deployers/order_history';
import { ProductPage } from './deployers/product_page';
import { ProfilePage } from './deployers/profile_page';
import { installProviders } from './deployers/providers';
import { ServerlessContainers } from './deployers/serverless_containers';
import { ShoppingCartIcon } from './deployers/shopping_cart_icon';
import { ProductLocator } from './deployers/product_locator';
import { Storeinfo } from './deployers/store_info';
import { StoreLocator } from './deployers/store_locator';
import { Portfolio, Storefront } from './deployers/storefront';
import { WineClub } from './deployers/wine_club';
import { CartWidget } from './frames/cart_widget';
import { ContainersWidget } from './frames/containers_widget';
import { CustomerProfileWidget } from './frames/customer_profile_widget';
import { EventsWidget } from './frames/events_widget';
import { ChatWidget, GiftCardsWidget, NotificationsWidget, OrderHistoryWidget, ProductCardWidget } from './frames/panel_widgets';
import { StoreFrontWidget } from './frames/store_front_widget';
import { StoreInfoWidget, StoreLocatorWidget } from './frames/store_widgets';
import { WineClubWidget } from './frames/wine_club_widget';
import { CartDropdownWidget } from './inline/cart_dropdown_widget';
import { ContainersInlineWidget } from './inline/containers_inline_widget';
import { EventsInlineWidget } from './inline/events_inline_widget';
import { CartPageInlineWidget, CheckoutInlineWidget, CorporateOrdersInlineWidget, ProfilePageInlineWidget } from './inline/page_widgets';
import { ProductPageInlineWidget } from './inline/product_page_inline_widget';
import { StoreFrontInlineWidget } from './inline/store_front_inline_widget';
import { WineClubPlanInlineWidget } from './inline/wine_club_plan_inline_widget';
import { OrvaliaStoreMarker, StoreMarker } from './store_map/markers';
import { StoreMap } from './store_map/store_map';
import { MultiStorePickerCurrentStoreWidget } from './store_picker/current_store_box';
import { MultiStorePickerInlineWidget, MultiStorePickerWidget } from './store_picker/multi_store_pickers';

/** Everything on this page but the platform itself, which has to be there. */
export function installWidgetPlatform(): void {
  installWidgets();
  installCartManager();
  installProviders();
  installWebStorageProvider();
  installDeployers();
  // Where a script without them has come first, the merchant's hook may have failed for want of them.
  setTimeout(() => window.dispatchEvent(new Event(WIDGETS_ARE_THERE)));
}

function installWidgets(): void {
  askAboutOtherStores();
  layersOfPage();
  Object.assign(orvaliaWidget(), {
    BaseWidget,
    BuyButton,
    MenuButton,
    AgeVerificationWidget,
    CartDropdownWidget,
    CartPageInlineWidget,
    ChatWidget,
    CheckoutInlineWidget,
    ContainersInlineWidget,
    ContainersWidget,
    CorporateOrdersInlineWidget,
    CustomerProfileWidget,
    EventsInlineWidget,
    EventsWidget,
    GiftCardsWidget,
    MultiStorePickerCurrentStoreWidget,
    MultiStorePickerInlineWidget,
    MultiStorePickerWidget,
    NotificationsWidget,
    OrderHistoryWidget,
    ProductCardWidget,
    ProductPageInlineWidget,
    ProfilePageInlineWidget,
    StoreFrontInlineWidget,
    StoreFrontWidget,
    // The name that older pages use.
    StoreInfo: StoreInfoWidget,
    StoreInfoWidget,
    StoreLocatorWidget,
    CheckStoreAvailabilityWidget,
    CartButton,
    Container,
    Cube,
    CartWidget,
    WineClubPlanInlineWidget,
    WineClubWidget,
  });
}

function installDeployers(): void {
  Object.assign(orvaliaWidget(), {
    AgeVerification,
    CartAndProfile,
    CartPage,
    Chat,
    Checkout,
    Containers,
    CorporateOrders,
    CustomerProfileIcon,
    Events,
    GiftCards,
    OrderHistory,
    ProductLocator,
    ProductPage,
    ProfilePage,
    ServerlessContainers,
    ShoppingCartIcon,
    MainWineClub,
    Portfolio,
    Storefront,
    Storeinfo,
    StoreLocator,
    WineClub,
    StoreMarker,
    OrvaliaStoreMarker,
    StoreMap,
  });
}
