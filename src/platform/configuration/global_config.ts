import { type MerchantRecord } from '../records/merchant_model';
import {
  type AgeVerificationConfiguration,
  type AnalyticsConfiguration,
  type BehaviorConfiguration,
  type GoogleAdsConfiguration,
  type MerchantConfiguration,
  type SupplyLinkData,
  type WebConfiguration,
} from './web_configuration';

/** Who owns a site, an order or a list: a merchant or a distributor. */
export interface EntityReference {
  id?: string | number;
  type: string;
}

/** Whose shop a page is: a distributor's, a chain's or a store's. `merchantId` counts where the page has no configuration. */
export function ownerOf({ actualEntity }: { actualEntity?: EntityReference }, merchantId: EntityReference['id']): EntityReference {
  return actualEntity ?? { id: merchantId, type: 'merchant' };
}

export interface PaymentsConfiguration {
  paymentGateway?: string;
  requireBillingAddress?: boolean;
}

/**
 * The digested configuration, the window's `ovGlobalConfig`. Scripts of the page, widget pages and the phone
 * app read and extend the same record, which is why it lives on the window and two names are in snake case.
 */
export interface GlobalConfig {
  merchantId?: string | number;
  webId?: string;
  siteName?: string;
  bodyFont?: string;
  headingFont?: string;
  /** The site belongs to a distributor. */
  portfolioMode?: boolean;
  currentEntityUserType?: string | null;
  actingAsEntity?: ActingAsEntity;
  actorScope?: string;
  currentMerchant?: MerchantRecord;
  merchantConfigs?: MerchantConfiguration[];
  merchantIds?: (string | number)[];
  actualEntity?: EntityReference;
  paymentsConfig?: PaymentsConfiguration;
  colorScheme?: Record<string, string>;
  enableDynamicHeight?: boolean;
  enableInlineStoreFront?: boolean;
  behaviorConfig?: BehaviorConfiguration;
  enableWineClubCheckoutRedirection?: boolean;
  enableGiftCardCheckoutRedirection?: boolean;
  enableProductsCheckoutRedirection?: boolean;
  newProductPage?: boolean;
  displayOnlyPriceRules?: boolean;
  showPolicies?: boolean;
  showSearchFilters?: boolean;
  productPageDisplayConfig?: DisplayConfiguration;
  productItemDisplayConfig?: DisplayConfiguration;
  signupMessage?: string;
  signupErrorMessage?: string;
  storeFrontUrl?: string;
  ageVerification?: AgeVerificationConfiguration;
  enableChat?: boolean;
  allow_email_contact?: boolean;
  allow_chat_contact?: boolean;
  showTopMenu?: boolean;
  showSearchBox?: boolean;
  showCheckAvailabilityButton?: boolean;
  showSubscribeToBackToStock?: boolean;
  allowStoredItems?: boolean;
  sideMenu?: { buttons?: unknown };
  analytics?: AnalyticsConfiguration;
  googleAds?: GoogleAdsConfiguration;
  supplyLinkData?: SupplyLinkData;
  /** Set by the phone app. */
  isMobileApp?: boolean;
}

/** What a product card or page shows, as the merchant chose: `showFavorite`, `showRating`, … */
export type DisplayConfiguration = Record<string, unknown>;

/** The store on whose behalf a business user acts. */
export interface ActingAsEntity extends MerchantRecord {
  entity_type: string;
  user_id?: string | number;
}

/** Globals that the page or its deployers set. */
export interface ConfigurationGlobals {
  ovGlobalConfig?: GlobalConfig;
  ovRawGlobalConfig?: WebConfiguration;
  orvaliaWebsiteName?: string;
  orvaliaWidgetLoaderConfig?: LoaderConfiguration;
}

export interface LoaderConfiguration {
  /** The elements call the API server themselves and perform actions in the page. */
  UseStandaloneRequests?: boolean;
  /** Scheme and host of the API server. */
  apiHost?: string;
  apiKey?: string;
  clientOrigin?: string;
  currentMerchantId?: string | number;
}

export function configurationGlobals(): ConfigurationGlobals {
  return window;
}
