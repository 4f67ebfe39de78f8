/**
 * Every address, key and id that differs between installations.
 *
 * The values below run the whole system on a developer's machine. A build takes others from the
 * environment: `ORVALIA_` and the name in capitals, so `apiHostProduction` is read from
 * `ORVALIA_API_HOST_PRODUCTION`. Lists are separated by commas.
 */
const development = {
  /**
   * Names the build in "version.html" and in every versioned address. It comes from the commit and from what is built, these settings
   * included, so the same build has the same tag. Whoever sets it takes another for each change: browsers keep what they have got under it.
   */
  buildTag: 'development',
  /** The days for which a build's files stay beside those of the next, for shoppers who were there before it. Those of a build for localhost don't stay. */
  earlierBuildDays: 30,
  /**
   * The API server that answers unless a page's address asks for another, by "?orvalia-staging" or "?orvalia-local".
   * Anybody can write such a link, so an installation names only hosts that it has.
   */
  apiHostProduction: 'http://localhost:3001',
  apiHostStaging: '',
  apiHostLocal: '',
  /**
   * The chat's web socket, where the API is served over https and where it is not. `{host}` stands for the API host's name;
   * merchants' sites that pass `/api/` on have no part in it.
   */
  chatSocket: 'wss://{host}:8443/websocket',
  chatSocketWithoutTls: 'ws://{host}:3001/websocket',
  /** The server of documents that are the same for every merchant. */
  assetHost: 'http://localhost:3001',
  /** The server of the embed script, the widget pages and their scripts. */
  widgetHostProduction: 'http://localhost:9003',
  widgetHostStaging: '',
  widgetHostLocal: '',
  /** Identifies a merchant's page that names no key of its own. Public: it stands in every embed script. */
  defaultApiKey: '0123456789abcdef0123456789abcdef',
  /** Origins that may frame the widget host's pages. `*` stands for one label or any port; a lone `*` lets every site show them, see HOSTING.md. */
  allowedEmbedders: ['http://localhost:*', 'https://localhost:*', 'http://127.0.0.1:*', 'https://127.0.0.1:*', 'http://*.test:*', 'https://*.test:*'],
  /**
   * Merchants' sites that pass `/api/` on to the API server, so that every browser keeps their shoppers signed in; written
   * like `allowedEmbedders`. Their pages carry the hosting mark and are served over https.
   */
  hostedSites: ['https://localhost:*', 'https://127.0.0.1:*'],
  /** Stores whose links to a product also name the option, by their ids. None stands for all. */
  optionIdMerchantIds: [] as string[],
  /** Distributors' sites, by web id, where invoices are shown and not paid. */
  invoicePaymentDisabledWebIds: ['tarnwell054237b7', 'tarnwelle63060e1'],
  /** Sites on whose "verify-age" pages a store locator stays closed, also when the address asks for it. */
  ageCheckHostNames: [] as string[],
  /** The public site of the network, which orders across stores name. */
  operatorSite: 'https://orvalia.example',
  /** What holds in shops of merchants who bring no terms of their own, and whom shoppers ask about the platform. */
  operatorTerms: 'https://orvalia.example/terms',
  operatorPrivacyPolicy: 'https://orvalia.example/privacy',
  operatorRefundPolicy: 'https://orvalia.example/refunds',
  operatorEmail: 'help@orvalia.example',
  operatorPhone: '(212) 555-0100',
  /** Host and port of our own hosted shops, which other sites may frame: their elements serve themselves. */
  hostedAppHost: 'shops.orvalia.example',

  // Scripts of others. An empty address or key leaves the script out. On localhost small stand-ins answer, see `PROVIDERS`.

  /** Loaded with the key below. */
  mapsScript: 'http://localhost:3001/providers/maps.js',
  mapsBrowserKey: 'development',
  /** A picture of the place, with the same key. */
  mapPicture: 'http://localhost:3001/maps/api/staticmap',
  /** The challenge of sign-up forms; pages bring the key. */
  turnstileScript: 'https://challenges.cloudflare.com/turnstile/v0/api.js',
  /** Fraud screening of the checkout; the address carries the account's customer code. */
  fraudScreeningScript: '',
  /** Google's site tag and the Facebook pixel, for merchants who have an account there and pages without a tag of their own. Our own servers put stand-ins in their place. */
  googleTagScript: 'https://www.googletagmanager.com/gtag/js',
  facebookPixelScript: 'https://connect.facebook.net/en_US/fbevents.js',
  /** Sign-in with Google and Facebook. */
  googleIdentityScript: 'http://localhost:3001/providers/google-identity/client.js',
  facebookSdkScript: 'http://localhost:3001/providers/facebook/sdk.js',
  facebookSdkVersion: 'v14.0',
  facebookAppId: 'development',
  googleAuthClientId: '100000000001-development.apps.googleusercontent.com',
  /** A script that every ad blocker stops. Without an address nobody counts as using one. */
  adBlockProbe: 'https://pagead2.googlesyndication.com/pagead/js/adsbygoogle.js',

  // Payment providers.

  gatewayClientScript: 'http://localhost:3001/providers/braintree/client.js',
  gatewayHostedFieldsScript: 'http://localhost:3001/providers/braintree/hosted-fields.js',
  gatewayApplePayScript: 'http://localhost:3001/providers/braintree/apple-pay.js',
  gatewayGooglePaymentScript: 'http://localhost:3001/providers/braintree/google-payment.js',
  stripeScript: 'http://localhost:3001/providers/stripe/stripe.js',
  /** The server names the environment. */
  adyenHost: 'http://localhost:3001/providers/adyen-{environment}',
  applePayScript: 'http://localhost:3001/providers/apple-pay/apple-pay-sdk.js',
  googlePayScript: 'http://localhost:3001/providers/google-pay/pay.js',
  googlePayEnvironment: 'PRODUCTION',
  googlePayMerchantId: 'DEVELOPMENT00000',
  googlePayMerchantName: 'Orvalia',
  /** Origins of the sites whose checkout may show the Google Pay button; written like `allowedEmbedders`. */
  googlePayCheckoutOrigins: ['http://localhost:*', 'http://127.0.0.1:*'],

  /** The phone app of this build: its id, by which the server knows its configuration, and what it shows until that has come. */
  phoneAppId: 'com.example.kelbrook',
  phoneAppMerchantId: '101',
  phoneAppMerchantName: 'Kelbrook Cellars',
  /** Its number in the App Store, for "Rate Us". */
  phoneAppStoreNumber: '',
  phoneAppGoogleTrackerId: '',
  /** The merchant identifier that Apple has given the app's maker. Without one the app offers no Apple Pay. */
  phoneAppApplePayMerchant: '',
  /**
   * Sign-in with Google in the app: the id of the web client for Android, that of the iPhone app for iPhones. With Facebook it
   * takes `facebookAppId` and the client token of that app. Without them the buttons don't show; phone/README.md tells more.
   */
  phoneAppGoogleClientId: '',
  phoneAppGoogleIosClientId: '',
  phoneAppFacebookClientToken: '',
  /** Who reads what the app's users say about it. */
  phoneAppFeedbackEmail: 'feedback@example.com',
  /** Sites that may show the app in a frame and change its look while it runs, such as the merchants' tools; written like `allowedEmbedders`. */
  phoneAppStudios: ['http://127.0.0.1:*'],
  /** Where the phone app may load from and connect to, beside its own files and our servers. */
  phoneContentSources: [
    'https://*.googleapis.com',
    'https://*.gstatic.com',
    'https://*.google.com',
    'https://*.google-analytics.com',
    'https://*.googletagmanager.com',
    'https://*.doubleclick.net',
    'https://*.facebook.com',
    'https://*.facebook.net',
    'https://challenges.cloudflare.com',
    'https://*.youtube.com',
    'https://*.vimeo.com',
    'https://*.braintreegateway.com',
    'https://*.braintree-api.com',
    'https://*.stripe.com',
    'https://*.adyen.com',
    'https://*.apple.com',
    'https://*.cdn-apple.com',
    'http://localhost:*',
    'ws://localhost:*',
  ],

  /** The slider behind the `Cube` of merchants' pages. The script runs only when it matches the digest. */
  sliderStyles: 'https://cdn.jsdelivr.net/npm/swiper@14.5.0/swiper-bundle.min.css',
  sliderScript: 'https://cdn.jsdelivr.net/npm/swiper@14.5.0/swiper-bundle.min.js',
  sliderScriptDigest: 'sha384-rnalo01fNoZA3sGRvx+gKm85r3QtYc3t9NxUIBih/L+zZ37kxQY8Ry8lRB5+GDyQ',

  /** The font service whose style sheets load the merchant's fonts. */
  googleFontsUrl: 'https://fonts.googleapis.com/css2',
  /** Where maps start, and where "?orvalia-office" puts the shopper. */
  officeLatitude: 40.7484,
  officeLongitude: -73.9857,
};

export type Settings = typeof development;

/** The real ones behind the stand-ins of `dev/providers`. Builds for another host than localhost have these. */
export const PROVIDERS = {
  mapsScript: 'https://maps.googleapis.com/maps/api/js',
  mapPicture: 'https://maps.googleapis.com/maps/api/staticmap',
  googleIdentityScript: 'https://accounts.google.com/gsi/client',
  facebookSdkScript: 'https://connect.facebook.net/en_US/sdk.js',
  gatewayClientScript: 'https://js.braintreegateway.com/web/3.85.3/js/client.min.js',
  gatewayHostedFieldsScript: 'https://js.braintreegateway.com/web/3.85.3/js/hosted-fields.min.js',
  gatewayApplePayScript: 'https://js.braintreegateway.com/web/3.85.3/js/apple-pay.min.js',
  gatewayGooglePaymentScript: 'https://js.braintreegateway.com/web/3.85.3/js/google-payment.min.js',
  stripeScript: 'https://js.stripe.com/v3/',
  adyenHost: 'https://checkoutshopper-{environment}.adyen.com',
  applePayScript: 'https://applepay.cdn-apple.com/jsapi/v1/apple-pay-sdk.js',
  googlePayScript: 'https://pay.google.com/gp/p/js/pay.js',
} satisfies Partial<Settings>;

/** Both are set by the build, see tools/build.ts, and absent in unit tests. The flag lets the build drop the development values. */
declare const ORVALIA_IS_BUILT: true | undefined;
declare const ORVALIA_SETTINGS: Settings;

export const settings: Settings = typeof ORVALIA_IS_BUILT === 'undefined' ? development : ORVALIA_SETTINGS;
