import { afterRenderEffect, Component, computed, ElementRef, inject } from '@angular/core';
import { LoadFailed } from '../../../common/loading/load_failed';
import { CustomerManager } from '../../../common/customer/customer_manager';
import { LoginSelectorComponent } from '../login/login_selector';
import { MerchantMetadataStore } from '../users/merchant_metadata';
import { accountRows } from './account_rows';

/** What the distributor has written down about the customer's store. Only the distributor changes it. */
@Component({
  selector: 'ov-profile-page-my-account',
  imports: [LoadFailed, LoginSelectorComponent],
  template: `
    @if (rows(); as rows) {
      <dl class="ov-account" data-hook="account-details">
        @for (row of rows; track row.label) {
          <div class="ov-account-row">
            <dt class="ov-account-label">{{ row.label }}</dt>
            <dd class="ov-account-value">{{ row.value || '–' }}</dd>
          </div>
        }
      </dl>
    } @else if (account.mustVerifyStore()) {
      <ov-login-login-selector [customer]="customers.customer" />
    } @else if (metadata.state() === 'idle') {
      <p class="ov-list-note">No store has been assigned to you yet.</p>
    } @else if (metadata.state() === 'loading') {
      <div class="ov-account" role="img" aria-label="Loading">
        @for (bar of bars; track bar) {
          <span class="ov-account-bar" [class.ov-is-wide]="bar < 3"></span>
        }
      </div>
    }
    @if (!account.mustVerifyStore()) {
      <ov-load-failed [of]="metadata">Your account could not be loaded.</ov-load-failed>
    }
  `,
  styleUrls: ['../../../common/lists/list.css', './my_account.css'],
  host: { tabindex: '-1' },
})
export class ProfilePageMyAccountComponent {
  protected readonly customers = inject(CustomerManager);
  protected readonly account = inject(MerchantMetadataStore);
  protected readonly metadata = this.account.metadata;

  protected readonly rows = computed(() => {
    const metadata = this.metadata.value();
    return metadata && accountRows(this.customers.customer.merchant ?? {}, metadata);
  });
  protected readonly bars = Array.from({ length: 11 }, (_, index) => index);

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    let hadForm = false;
    afterRenderEffect(() => {
      const hasForm = this.account.mustVerifyStore();
      // The button that was pressed has gone with its form.
      if (hadForm && !hasForm && document.activeElement === document.body) element.focus({ preventScroll: true });
      hadForm = hasForm;
    });
  }
}
