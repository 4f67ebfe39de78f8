import { Component, computed, DestroyRef, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatDialogClose, MatDialogContent, MatDialogTitle } from '@angular/material/dialog';
import { TextField } from '../../../common/forms/text_field';
import { Themed } from '../../../common/ui/theme/themed';
import { PopupCloseButton } from '../popup_close_button';
import { OptinDisclaimer } from './optin_disclaimer';
import { OptinPopup } from './optin_popup';
import { Status } from '../../../common/ui/status';

const SECONDS_TO_RESEND = 20;

@Component({
  selector: 'ov-sms-optin-popup',
  imports: [MatButton, MatDialogClose, MatDialogContent, MatDialogTitle, OptinDisclaimer, PopupCloseButton, Status, TextField],
  hostDirectives: [Themed],
  templateUrl: './sms_optin_popup.html',
  styleUrl: '../popup.css',
  host: { 'data-hook': 'sms-optin-popup' },
})
export class SmsOptinPopupComponent extends OptinPopup {
  protected readonly didSubmit = signal(false);
  protected readonly isDisabled = computed(() => this.attempt.isRunning() || this.didSubmit());
  protected readonly secondsToEnableResend = signal(0);
  private countdown: ReturnType<typeof setInterval> | undefined;

  constructor() {
    super();
    inject(DestroyRef).onDestroy(() => clearInterval(this.countdown));
  }

  /** The first time, and again by the button "Resend". */
  protected receiveText(event?: Event): void {
    event?.preventDefault();
    this.initResendInterval();
    void this.register({ phone_number: this.typed(), tags_array: ['request_sms_optin'] }, () => {
      this.didSubmit.set(true);
      this.initResendInterval();
    });
  }

  private initResendInterval(): void {
    clearInterval(this.countdown);
    this.secondsToEnableResend.set(SECONDS_TO_RESEND);
    this.countdown = setInterval(() => {
      this.secondsToEnableResend.update(seconds => seconds - 1);
      if (this.secondsToEnableResend() <= 0) clearInterval(this.countdown);
    }, 1000);
  }
}
