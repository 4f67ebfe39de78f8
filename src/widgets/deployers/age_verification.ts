import { analytics, stats } from '../../platform/runtime/facades';
import { orvaliaWidget } from '../../platform/runtime/orvalia_widget';
import { type GlobalConfig } from '../../platform/configuration/global_config';
import { AgeVerificationWidget } from '../age_verification_widget';
import { Deployer } from './deployer';
import { type DeployerConfig } from './site_configuration';

/** Asks the visitors of a merchant's site for their age, in the words of the site's configuration. */
export class AgeVerification extends Deployer {
  constructor(
    element: Element,
    { merchantId, webId, web_id, colorScheme, enableDynamicHeight = false }: DeployerConfig,
    /** Runs for a visitor of legal age, also when the answer was given on an earlier visit. */
    readonly onLegalAge?: () => void,
  ) {
    super(element, { merchantId, webId: webId ?? web_id, colorScheme, enableDynamicHeight }, { provider: 'AgeVerificationProvider' });
  }

  protected override place({ merchantId, webId, ageVerification }: GlobalConfig): void {
    const { pathname, hostname } = window.location;
    analytics.trackView('AgeVerification', pathname, hostname);
    const { header, description, redirect_link: underAgeUrl } = ageVerification ?? {};
    orvaliaWidget().ageVerificationWidget = new AgeVerificationWidget(
      this.element,
      { merchantId, webId, header, description, underAgeUrl, onLegalAge: () => this.onLegalAge?.() },
      () => stats.trackLoadEvent('AgeVerificationWidget'),
    );
  }
}

declare module '../../platform/runtime/orvalia_widget' {
  interface OrvaliaWidget {
    AgeVerification?: typeof AgeVerification;
    ageVerificationWidget?: AgeVerificationWidget;
  }
}
