import { Component, computed, inject } from '@angular/core';
import { ElementsConfigManager } from '../../../../web_platform/configuration/elements_config_manager';
import { CustomerManager } from '../../core/customer/customer_manager';
import { creditRules, creditText, pointValueText } from './credit_text';

/** What the shopper has collected at this store, and how far it is from being spent. */
@Component({
  selector: 'ov-profile-page-store-credit',
  template: `
    @if (customers.loggedIn) {
      <div class="ov-credit" data-hook="store-credit">
        <p class="ov-credit-balance" data-hook="store-credit-balance">
          {{ textOf(balance()) }} <span class="ov-credit-value">{{ pointValue() }}</span>
        </p>
        <div
          class="ov-credit-track"
          role="progressbar"
          aria-label="Towards the credit that you can spend"
          aria-valuemin="0"
          aria-valuemax="100"
          [attr.aria-valuenow]="percent()"
        >
          <div class="ov-credit-filled" [style.width.%]="percent()"></div>
        </div>
        @if (missing() > 0) {
          <p class="ov-credit-details" data-hook="store-credit-details">
            {{ balance() > 0 ? 'Keep' : 'Start' }} shopping, you need {{ textOf(missing()) }} more to start using your store credit.
          </p>
        }
      </div>
    }
  `,
  styleUrl: './store_credit.css',
})
export class ProfilePageStoreCreditComponent {
  private readonly configManager = inject(ElementsConfigManager);
  protected readonly customers = inject(CustomerManager);

  private readonly rules = computed(() => creditRules(this.configManager.currentMerchant));
  private readonly minimum = computed(() => Number(this.rules().minimum_store_credit_amount ?? 0));
  protected readonly balance = computed(() => this.customers.customer.storeCredits ?? 0);
  protected readonly missing = computed(() => this.minimum() - this.balance());
  protected readonly percent = computed(() => (this.missing() > 0 ? Math.round((this.balance() / this.minimum()) * 100) : 100));
  protected readonly pointValue = computed(() => pointValueText(this.rules()));

  protected textOf(amount: number): string {
    return creditText(amount, this.rules());
  }
}
