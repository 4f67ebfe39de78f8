import { inject, Injector, type Provider, type Type } from '@angular/core';
import { SCREEN_COMPONENTS } from './shell/screen_nav';
import { type ScreenName } from './shell/screen_table';

/** Each is fetched when it is first opened. It reads what it was told from `inject(SHOWN_VIEW).params`. */
const COMPONENTS: Record<ScreenName, () => Promise<Type<unknown>>> = {
  core: async () => (await import('./shell/framing_screens')).CoreScreen,
  checkout: async () => (await import('./cart/cart_screen')).CartScreen,
  login: async () => (await import('./customer/sign_in_screens')).LoginScreen,
  register: async () => (await import('./customer/sign_in_screens')).RegisterScreen,
  addressForm: async () => (await import('./checkout/address_page')).AddressPage,
  creditCardForm: async () => (await import('./checkout/card_page')).CardPage,
  confirmation: async () => (await import('./confirmation/confirmation_screen')).ConfirmationScreen,
  unifiedCheckout: async () => (await import('./checkout/single_purchases')).UnifiedCheckout,
  wineClub: async () => (await import('./clubs/club_screens')).ClubsScreen,
  club: async () => (await import('./clubs/club_screens')).ClubScreen,
  wineClubSubscriptionInfo: async () => (await import('./clubs/subscription_info')).SubscriptionInfo,
  wineClubCheckout: async () => (await import('./checkout/single_purchases')).WineClubCheckout,
  'core.views': async () => (await import('./home/home_screen')).HomeScreen,
  'core.container': async () => (await import('./products/container_screen')).ContainerScreen,
  'core.barcodeNotInStock': async () => (await import('./products/not_in_stock_screen')).NotInStockScreen,
  'core.products': async () => (await import('./products/products_screen')).ProductsScreen,
  'core.product': async () => (await import('./products/product_screen')).ProductScreen,
  multistore: async () => (await import('./stores/multistore_screen')).MultistoreScreen,
  'multistore.main': async () => (await import('./stores/welcome_screen')).WelcomeScreen,
  'multistore.location': async () => (await import('./stores/location_screen')).LocationScreen,
  'multistore.offerType': async () => (await import('./stores/offer_type_screen')).OfferTypeScreen,
  'multistore.merchantList': async () => (await import('./stores/store_list_screen')).StoreListScreen,
  'multistore.productSearch': async () => (await import('./stores/product_search_screen')).ProductSearchScreen,
  offline: async () => (await import('./shell/offline_screen')).OfflineScreen,
  systemDown: async () => (await import('./shell/offline_screen')).OfflineScreen,
  under21: async () => (await import('./shell/under_age_screen')).UnderAgeScreen,
  termsAndConditions: async () => (await import('./content/legal_document')).LegalDocument,
  privacyPolicy: async () => (await import('./content/legal_document')).LegalDocument,
  profile: async () => (await import('./customer/profile_screen')).ProfileScreen,
  orderHistory: async () => (await import('./customer/order_history_screen')).OrderHistoryScreen,
  favorites: async () => (await import('./customer/favorites_screen')).FavoritesScreen,
  settings: async () => (await import('./customer/settings_screen')).SettingsScreen,
  giftCard: async () => (await import('./features/gift_card_screen')).GiftCardScreen,
  events: async () => (await import('./features/events_screens')).EventsScreen,
  singleEvent: async () => (await import('./features/events_screens')).SingleEventScreen,
  chat: async () => (await import('./features/chat_screen')).ChatScreen,
  messages: async () => (await import('./features/messages_screen')).MessagesScreen,
  store: async () => (await import('./features/store_screens')).StoreInfoScreen,
  consumerPage: async () => (await import('./features/store_screens')).ConsumerPageScreen,
  about: async () => (await import('./content/about_screen')).AboutScreen,
  recipes: async () => (await import('./content/recipes_screen')).RecipesScreen,
  singleRecipe: async () => (await import('./content/recipe_screen')).RecipeScreen,
  share: async () => (await import('./content/share_screen')).ShareScreen,
  paymentForm: async () => (await import('./checkout/payment/payment_screen')).PaymentScreen,
};

/**
 * For whoever starts the screens. Those `atHand` need no fetching: the start waits for whatever they import. They hold nothing that
 * opens lists or windows over them.
 */
export function provideScreens(atHand: Partial<Record<ScreenName, Type<unknown>>> = {}): Provider {
  const load = async (name: ScreenName, injector: Injector) => atHand[name] ?? (await Promise.all([COMPONENTS[name](), dressOverlays(injector)]))[0];
  return {
    provide: SCREEN_COMPONENTS,
    useFactory: () => {
      const injector = inject(Injector);
      return (name: ScreenName) => load(name, injector);
    },
  };
}

async function dressOverlays(injector: Injector): Promise<void> {
  const { ThemedOverlays } = await import('../common/ui/theme/themed');
  injector.get(ThemedOverlays);
}
