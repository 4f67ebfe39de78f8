import { settings } from '../../../settings';
import { type GlobalConfig } from '../../platform/configuration/global_config';
import { type Id } from '../../platform/records/product_records';
import { addStyle } from '../../platform/runtime/page_elements';
import { setSDKClientOrigin } from '../../platform/runtime/remote_shortcuts';
import { Deployer } from './deployer';
import { followLinkColor } from './link_color';
import { type ProviderName } from './providers';
import { ShopPanels } from './shop_panels';
import { type DeployerConfig } from './site_configuration';

export interface IconConfig extends DeployerConfig {
  /** The store whose cart and customer it is about. */
  currentMerchantId?: Id;
}

interface IconSettings {
  provider: ProviderName;
  clientOrigin: string;
  /** Names the style sheet. */
  name: string;
}

/** A control in the merchant's own header. It deploys itself, and makes its panel when it is first clicked. */
export abstract class HeaderIcon extends Deployer {
  readonly webId?: string;
  readonly currentMerchantId?: Id;

  constructor(
    element: Element,
    config: IconConfig,
    private readonly icon: IconSettings,
  ) {
    super(element, config, { provider: icon.provider, panels: { holderId: 'orvalia-containers-container', isExclusive: true } });
    this.webId = config.webId ?? config.web_id;
    this.currentMerchantId = config.currentMerchantId;
    this.deploy();
  }

  override getOrigin(): string {
    return `app://${this.icon.clientOrigin}.${this.webId}`;
  }

  protected override place(config: GlobalConfig): void {
    const { name } = this.icon;
    this.merchantId = this.currentMerchantId ?? config.merchantId;
    addStyle(`styles/manifests/${name}/${name}.css?v=${settings.buildTag}`, () => {
      this.draw(config);
      followLinkColor(this.element.firstElementChild as HTMLElement, this.element);
    });
  }

  protected abstract draw(config: GlobalConfig): void;

  /** The page's panels. They work in the icon's name when nobody else has deployed anything. */
  protected joinPanels(isThere: boolean): ShopPanels {
    const panels = ShopPanels.ofPage();
    if (!isThere) void setSDKClientOrigin(this.getOrigin());
    panels.join(this, true);
    return panels;
  }
}
