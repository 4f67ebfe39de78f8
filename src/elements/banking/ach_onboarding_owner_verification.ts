import { Component, inject, input, output, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { ElementsConfigManager } from '../../platform/configuration/elements_config_manager';
import { type PaymentMethod } from '../../platform/records/payment_method';
import { Attempt } from '../../common/forms/attempt';
import { CustomerApi } from '../../common/customer/customer_api';
import { dataUrlOf } from '../forms/data_url_of';

/** Takes the document that proves whose bank account it is. */
@Component({
  selector: 'ov-ach-onboarding-owner-verification',
  imports: [MatButton],
  template: `
    <form class="ov-verification" novalidate (submit)="submit($event)">
      <label class="ov-verification-title" for="ov-ownership-document">Please upload your account ownership document</label>
      <input
        #chooser
        id="ov-ownership-document"
        class="ov-verification-file"
        type="file"
        required
        data-hook="ownership-document"
        (change)="ownerVerificationFile.set(chooser.files?.[0])"
      />
      <div class="ov-verification-buttons">
        <button type="submit" matButton="filled" class="ov-primary-alt-background" [disabled]="attempt.isRunning()">Submit</button>
        <ng-content />
      </div>
      <p class="ov-verification-error" role="alert" data-hook="verification-error">{{ attempt.errorMsg() }}</p>
    </form>
  `,
  styles: `
    .ov-verification {
      display: grid;
      gap: 16px;
      justify-items: start;
    }
    .ov-verification-title {
      font-size: 18px;
      font-weight: 600;
      line-height: 24px;
    }
    .ov-verification-file {
      box-sizing: border-box;
      width: 100%;
      max-width: 420px;
      min-height: 44px;
      padding: 10px 14px;
      border: 1px dashed var(--ov-outline);
      border-radius: 8px;
      background: none;
      color: inherit;
      font-size: 16px;
      line-height: 24px;
    }
    .ov-verification-file::file-selector-button {
      font: inherit;
    }
    .ov-verification-buttons {
      display: flex;
      gap: 12px;
    }
    .ov-verification-error {
      min-height: 20px;
      margin: 0;
      color: var(--ov-error);
      font-size: 14px;
      line-height: 20px;
    }
  `,
})
export class AchOnboardingOwnerVerificationComponent {
  private readonly customerApi = inject(CustomerApi);
  private readonly configManager = inject(ElementsConfigManager);

  readonly paymentMethod = input<PaymentMethod>();
  readonly verificationSubmitted = output<true>();

  protected readonly attempt = new Attempt();
  protected readonly ownerVerificationFile = signal<File | undefined>(undefined);

  protected async submit(event: Event): Promise<void> {
    event.preventDefault();
    const send = async () => {
      const file = this.ownerVerificationFile();
      return this.customerApi.PaymentMethods.ownerVerification!({
        payment_method_token: this.paymentMethod()?.token,
        payment_receiver: this.configManager.actualEntityStr,
        // Without a document the server says what it needs.
        verification_data: { type: 'documents', documents: [file ? { name: file.name, data: await dataUrlOf(file) } : {}] },
      });
    };
    await this.attempt.run(send, () => this.verificationSubmitted.emit(true));
  }
}
