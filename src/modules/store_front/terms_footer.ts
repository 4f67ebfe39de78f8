import { Component, computed, input, signal } from '@angular/core';
import { mdiInformationOutline } from '@mdi/js';
import { settings } from '../../../settings';
import { callRemote } from '../../platform/runtime/remote_calls';
import { loaded } from '../../common/loading/loaded';
import { openableAddress } from '../../common/openable_address';
import { Icon } from '../../common/ui/icon/icon';

const OPERATOR_POLICIES = {
  termsAndConditions: settings.operatorTerms,
  privacyPolicy: settings.operatorPrivacyPolicy,
  returnAndRefundPolicy: settings.operatorRefundPolicy,
};

/** The lines under the shop: what the merchant's shoppers agree to, and who runs the platform. */
@Component({
  selector: 'ov-terms-footer',
  imports: [Icon],
  template: `
    <div class="ov-terms">
      @for (link of links(); track link.name) {
        @if (!$first) {
          <span class="ov-terms-between ov-terms-bar" aria-hidden="true">|</span>
        }
        <a class="ov-terms-link" target="_blank" rel="noopener" [href]="link.address">{{ link.name }}</a>
      }
      <span class="ov-terms-operator">
        <a class="ov-terms-link" target="_blank" rel="noopener" [href]="operator.operatorSite">Powered By Orvalia Inc.</a>
        <button type="button" class="ov-terms-link" aria-label="Contact" [attr.aria-expanded]="infoClicked()" (click)="infoClick()">
          <ov-icon [path]="icon" />
        </button>
      </span>
      @if (infoClicked()) {
        <a class="ov-terms-link" [href]="'mailto:' + operator.operatorEmail">Email us</a>
        <span class="ov-terms-between">Or</span>
        <a class="ov-terms-link" [href]="'tel:' + operator.operatorPhone">{{ operator.operatorPhone }}</a>
      }
    </div>
  `,
  styles: `
    .ov-terms {
      display: flex;
      flex-wrap: wrap;
      gap: 0 12px;
      align-items: center;
      justify-content: center;
      margin-block-start: 48px;
      padding-block: 8px;
      border-block-start: 1px solid var(--ov-line);
      font-size: 14px;
      line-height: 20px;
    }
    .ov-terms-link {
      display: inline-flex;
      align-items: center;
      min-height: 44px;
      margin: 0;
      padding: 0;
      border: 0;
      background: none;
      color: var(--ov-text-quiet);
      font: inherit;
      text-decoration: none;
      cursor: pointer;
    }
    .ov-terms-between {
      color: var(--ov-text-quiet);
    }
    .ov-terms-link:hover {
      text-decoration: underline;
    }
    .ov-terms-operator {
      display: inline-flex;
      gap: 8px;
    }
    /* Where the links take several lines, a bar would stand at the end of one. */
    @media (max-width: 600px) {
      .ov-terms {
        column-gap: 24px;
      }
      .ov-terms-bar {
        display: none;
      }
    }
  `,
})
export class TermsFooter {
  readonly merchantId = input<string>();

  protected readonly operator = settings;
  protected readonly icon = mdiInformationOutline;
  protected readonly infoClicked = signal(false);

  private readonly policies = loaded({
    for: () => this.merchantId(),
    ask: id => callRemote('SDK_getMerchantPolicies', id),
  });
  /** A merchant's own, without those that he doesn't have. The platform's hold where there is no answer. */
  protected readonly links = computed(() => {
    if (this.policies.state() === 'loading') return [];
    const { termsAndConditions, privacyPolicy, returnAndRefundPolicy } = this.policies.value() ?? OPERATOR_POLICIES;
    return [
      { name: 'Terms and conditions', address: openableAddress(termsAndConditions) },
      { name: 'Privacy policy', address: openableAddress(privacyPolicy) },
      { name: 'Return and refund policy', address: openableAddress(returnAndRefundPolicy) },
    ].filter(({ address }) => address);
  });

  protected infoClick(): void {
    this.infoClicked.update(isShown => !isShown);
  }
}
