import { Component } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatDialogContent, MatDialogTitle } from '@angular/material/dialog';
import { TextField } from '../../../common/forms/text_field';
import { Themed } from '../../../common/ui/theme/themed';
import { PopupCloseButton } from '../popup_close_button';
import { OptinDisclaimer } from './optin_disclaimer';
import { OptinPopup } from './optin_popup';

@Component({
  selector: 'ov-email-optin-popup',
  imports: [MatButton, MatDialogContent, MatDialogTitle, OptinDisclaimer, PopupCloseButton, TextField],
  hostDirectives: [Themed],
  template: `
    <h2 mat-dialog-title class="ov-popup-title ov-primary-alt-color" tabindex="0">Enter your email to get updates and future discounts</h2>
    <mat-dialog-content class="ov-popup-content">
      <form class="ov-popup-form" (submit)="optin($event)">
        <ov-text-field
          class="ov-popup-field"
          label="Email"
          kind="email"
          name="email"
          autocomplete="email"
          hook="email-optin-email-field"
          required
          [readonly]="attempt.isRunning()"
          [(value)]="typed"
        />
        <button
          type="submit"
          matButton="filled"
          class="ov-popup-button ov-primary-alt-background"
          data-hook="email-optin-submit-button"
          [disabled]="attempt.isRunning()"
        >
          Get Discounts
        </button>
      </form>
      <ov-optin-disclaimer>You also agree to receive marketing emails. You can unsubscribe at any time.</ov-optin-disclaimer>
    </mat-dialog-content>
    <ov-popup-close-button />
  `,
  styleUrl: '../popup.css',
  host: { 'data-hook': 'email-optin-popup' },
})
export class EmailOptinPopupComponent extends OptinPopup {
  protected optin(event: Event): void {
    event.preventDefault();
    void this.register({ email: this.typed(), email_notifications: true }, () => {
      this.actions.showMessage('Success', 'Subscribed to email promotions');
      this.dialog.close(true);
    });
  }
}
