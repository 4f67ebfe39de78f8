import { Component, type ElementRef, viewChild } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { LoadFailed } from '../../loading/load_failed';
import { Themed } from '../../ui/theme/themed';
import { RejectedDetails, type PaymentFields, type PaymentGateway } from '../gateways/payment_gateway';
import { NewPaymentMethodForm } from './new_payment_method_form';
import { SavingNote } from './saving_note';

/** Adds a bank account in the United States, in fields of the store's gateway. */
@Component({
  selector: 'ov-new-ach-form',
  imports: [LoadFailed, MatButton, MatProgressSpinner, SavingNote],
  template: `
    <div class="ov-card-form">
      @if (fields.state() === 'loading') {
        <p class="ov-loading" role="status"><mat-spinner diameter="20" /> Loading...</p>
      }
      <div #place id="ach-form" data-hook="ach-form" [hidden]="!isReady()"></div>
      <p class="ov-error" data-hook="new-card-error-message" role="alert">{{ errorMessage() }}</p>
      <ov-saving-note [isSaving]="isSaving()" (givenUp)="giveUp()" />
      <ov-load-failed class="ov-failed" [of]="fields">The secure payment fields could not be loaded. If this stays, please load the page again.</ov-load-failed>
      <div class="ov-actions">
        <button type="button" matButton="filled" class="ov-action ov-btn-important" data-hook="submit-new-card" (click)="tokenizeUserDetails()">Save</button>
        @if (showCancel()) {
          <button type="button" matButton="outlined" class="ov-action" data-hook="cancel-button" (click)="cancel()">Cancel</button>
        }
      </div>
    </div>
  `,
  styleUrl: './new_credit_card_form.css',
  styles: '.ov-loading { display: flex; gap: 12px; align-items: center; margin: 0 }',
  hostDirectives: [Themed],
})
export class NewAchFormComponent extends NewPaymentMethodForm {
  private readonly place = viewChild.required<ElementRef<HTMLElement>>('place');

  protected override draw(gateway: PaymentGateway): Promise<PaymentFields> | undefined {
    return gateway.createBankAccountFields?.(this.place().nativeElement);
  }

  protected async tokenizeUserDetails(): Promise<void> {
    if (!this.fields.value()) this.errorMessage.set(new RejectedDetails().message);
    await this.save({});
  }
}
