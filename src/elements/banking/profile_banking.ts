import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { type PaymentMethod } from '../../platform/records/payment_method';
import { LoadFailed } from '../../common/loading/load_failed';
import { ProfilePagePaymentMethodItemComponent } from '../../common/payments/saved/payment_method_item';
import { SavedPaymentMethods } from '../../common/payments/saved/saved_payment_methods';
import { MerchantMetadataStore } from '../account/users/merchant_metadata';
import { CustomerApi } from '../../common/customer/customer_api';
import { ContentLoadingPlaceholderComponent } from '../../common/ui/content_loading_placeholder';
import { AchOnboardingMainComponent } from './ach_onboarding_main';

/** The bank accounts from which a business pays its distributor. */
@Component({
  selector: 'ov-profile-banking',
  imports: [AchOnboardingMainComponent, ContentLoadingPlaceholderComponent, LoadFailed, MatButton, ProfilePagePaymentMethodItemComponent],
  template: `
    @if (isAchSupported()) {
      <ov-ach-onboarding-main (inProgress)="mainView.set(!$event)" />
    }
    @if (mainView()) {
      <ov-load-failed [of]="metadata">We could not find out whether you can connect a bank account.</ov-load-failed>
      <h3 class="ov-banking-title">Connected bank accounts</h3>
      <div class="ov-cards" [class.ov-is-busy]="!canInteract()" [inert]="!canInteract()">
        @for (method of paymentMethods(); track method.token) {
          <ov-profile-page-payment-method-item [method]="method" (disable)="canInteract.set(false)" (enable)="canInteract.set(true)">
            @if (isAchSupported() && lacksDocument(method)) {
              <button type="button" matButton data-hook="upload-document" (click)="onboarding()!.uploadDocument(method)">Upload document</button>
            }
          </ov-profile-page-payment-method-item>
        } @empty {
          @if (paymentMethods() && canInteract()) {
            <p class="ov-list-note" data-hook="no-payment-methods">You have no connected bank accounts yet</p>
          } @else if (saved.answer.state() !== 'failed') {
            <ov-content-loading-placeholder amountOfNodesToRender="1" />
          }
        }
      </div>
      <ov-load-failed [of]="saved.answer">Your bank accounts could not be loaded.</ov-load-failed>
    }
  `,
  styleUrls: ['../../common/lists/list.css', './profile_banking.css'],
})
export class ProfileBankingComponent {
  private readonly customerApi = inject(CustomerApi);
  protected readonly metadata = inject(MerchantMetadataStore).metadata;

  protected readonly saved = new SavedPaymentMethods();
  protected readonly paymentMethods = computed(() => this.saved.list()?.filter(method => method.isAch));
  protected readonly onboarding = viewChild(AchOnboardingMainComponent);
  protected readonly canInteract = signal(true);
  /** False while an account is being connected. */
  protected readonly mainView = signal(true);
  protected readonly isAchSupported = computed(() => {
    const types = this.metadata.value()?.entity_metadata?.allowed_payment_method_types;
    // The distributor's own people look after their customers' accounts and connect none.
    return !!types?.includes('ach') && !!this.customerApi.PaymentMethods.ownerVerification;
  });

  protected lacksDocument({ hasVerificationData, isVerified, isPendingVerification }: PaymentMethod): boolean {
    return hasVerificationData && !isVerified && !isPendingVerification;
  }
}
