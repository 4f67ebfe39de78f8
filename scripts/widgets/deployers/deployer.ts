/**
 * The road that every deployer takes on a merchant's page. They differ by the switches below and by what they place.
 *
 * 1. `deploy()` asks for the site's configuration. Without one the page stays as it is.
 * 2. Analytics start, the merchant's colours reach everything of ours, requests carry the deployer's name.
 * 3. `place()` puts the deployer's widget into the merchant's element.
 */
import { log } from '../../../web_platform/runtime/log';
import { setSDKClientOrigin } from '../../../web_platform/runtime/remote_shortcuts';
import { type GlobalConfig } from '../../../web_platform/configuration/global_config';
import { BaseWidget } from '../base_widget';
import { type WidgetColors } from '../../common/widget/widget_contracts';
import { createProvider, type ProviderName } from './providers';
import { type DeployerConfig } from './site_configuration';
import { type WebProvider } from './web_provider';

interface Switches {
  provider: ProviderName;
  /** Adds the merchant's trackers and counts the page's view. */
  startsAnalytics?: true;
  /** How the API knows the deployer: "storefront" makes "app://storefront.<web id>". */
  clientOrigin?: string;
}

export const DEPLOYERS = {
  AgeVerification: { provider: 'AgeVerificationProvider' },
} satisfies Record<string, Switches>;

export abstract class Deployer {
  readonly document = document;
  readonly provider: WebProvider;
  /** What the page passed, and the site's configuration once that is known. */
  config: DeployerConfig | GlobalConfig;
  merchantId?: string | number;

  constructor(
    readonly element: Element,
    config: DeployerConfig,
    private readonly switches: Switches,
  ) {
    this.config = config;
    this.provider = createProvider(switches.provider, config);
  }

  /** Returns at once; the rest happens when the configuration has come. */
  deploy(): void {
    this.provider.getConfig().then(
      config => this.start(config),
      (reason: unknown) => log('Nothing was deployed.', reason),
    );
  }

  setColorScheme(colors: WidgetColors): void {
    BaseWidget.setColorScheme(colors);
  }

  protected abstract place(config: GlobalConfig): void;

  private start(config: GlobalConfig): void {
    const { startsAnalytics, clientOrigin } = this.switches;
    if (startsAnalytics) this.provider.analytics.initAnalytics();
    this.config = config;
    this.merchantId = config.merchantId;
    if (config.colorScheme) this.setColorScheme(config.colorScheme);
    if (clientOrigin) void setSDKClientOrigin(`app://${clientOrigin}.${config.webId}`);
    this.place(config);
  }
}
