import { orvaliaWidget } from '../../platform/runtime/orvalia_widget';
import { type DeployerConfig } from './site_configuration';
import { WebProvider } from './web_provider';

interface ProviderKind {
  /** Names the deployer in statistics and in the id of its side menu. Odd ones are known by these names. */
  widgetName: string;
  lists?: Partial<Pick<WebProvider, 'DEFAULT_SIDE_BUTTONS' | 'LIMIT_SIDE_BUTTONS' | 'HIDE_SIDE_BUTTONS'>>;
}

const CART_AND_PROFILE = ['cart', 'customerProfile'];
const limited = { LIMIT_SIDE_BUTTONS: CART_AND_PROFILE };

const PROVIDERS = {
  AgeVerificationProvider: { widgetName: 'AgeVerification' },
  CartAndProfileProvider: { widgetName: 'CartAndProfile', lists: limited },
  CartPageProvider: { widgetName: 'CartPage', lists: limited },
  ChatProvider: { widgetName: 'Chat' },
  CheckoutProvider: { widgetName: 'checkout', lists: limited },
  ContainersProvider: { widgetName: 'Containers' },
  CorporateOrdersProvider: { widgetName: 'CorporateOrders', lists: limited },
  CustomerProfileIconProvider: { widgetName: 'CustomerProfileIcon' },
  EventsProvider: { widgetName: 'Events' },
  GiftCardsProvider: { widgetName: 'GiftCards', lists: limited },
  OrderHistoryProvider: { widgetName: 'OrderHistory', lists: limited },
  PortfolioProvider: { widgetName: 'Portfolio', lists: { ...limited, HIDE_SIDE_BUTTONS: ['cart'] } },
  ProductPageProvider: { widgetName: 'ProductPage', lists: limited },
  ProfilePageProvider: { widgetName: 'ProfilePage', lists: limited },
  ShoppingCartIconProvider: { widgetName: 'ShoppingCart' },
  StoreFrontProvider: {
    widgetName: 'StoreFront',
    lists: { DEFAULT_SIDE_BUTTONS: [...CART_AND_PROFILE, 'orderHistory', 'events', 'wineClub', 'notifications'] },
  },
  StoreInfoProvider: { widgetName: 'StoreInfo' },
  StoreLocatorProvider: { widgetName: 'StoreLocator' },
  WineClubProvider: { widgetName: 'WineClub' },
} satisfies Record<string, ProviderKind>;

export type ProviderName = keyof typeof PROVIDERS;
type ProviderClass = new (config: DeployerConfig) => WebProvider;

declare module '../../platform/runtime/orvalia_widget' {
  interface OrvaliaWidget extends Partial<Record<ProviderName, ProviderClass>> {
    WebProvider?: typeof WebProvider;
  }
}

export function createProvider(name: ProviderName, config: DeployerConfig): WebProvider {
  const { widgetName, lists }: ProviderKind = PROVIDERS[name];
  return Object.assign(new WebProvider({ config, widgetName }), structuredClone(lists));
}

export function installProviders(names = Object.keys(PROVIDERS) as ProviderName[]): void {
  const widget = orvaliaWidget();
  widget.WebProvider = WebProvider;
  for (const name of names) {
    widget[name] = function (config: DeployerConfig) {
      return createProvider(name, config);
    } as unknown as ProviderClass;
  }
}
