import { Component, inject, output, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { ElementsConfigManager } from '../../../../web_platform/configuration/elements_config_manager';
import { failureText } from '../../core/api/failure_text';
import { CustomerApi } from '../../core/customer/customer_api';
import { CustomerManager } from '../../core/customer/customer_manager';
import { type CustomerRecord } from '../../core/customer/customer_records';
import { Attempt } from '../form/attempt';
import { FormMessage } from '../form/form_message';
import { TextField } from '../form/text_field';

/** Asks for the address first: whoever is unknown to the server goes on to the sign-up, everybody else enters the password. */
@Component({
  selector: 'ov-login-email-login',
  imports: [FormMessage, MatButton, TextField],
  templateUrl: './email_login.html',
  styleUrls: ['../form/form.css', './login_screen.css'],
})
export class EmailLoginComponent {
  private readonly accounts = inject(CustomerApi);
  private readonly customers = inject(CustomerManager);
  private readonly configManager = inject(ElementsConfigManager);

  // the names that the flow's screens share
  readonly onCustomerSignIn = output<CustomerRecord>();
  /** The address that is free. */
  readonly SignUp = output<string>();
  readonly ResetPassword = output();

  protected readonly emailInput = signal('');
  protected readonly passwordInput = signal('');
  protected readonly passwordStep = signal(false);
  protected readonly shouldShowReminder = signal(false);
  protected readonly confirmationResponse = signal('');
  protected readonly availability = new Attempt();
  protected readonly attempt = new Attempt();
  protected readonly isLoading = this.attempt.isRunning;

  /** Shoppers need no confirmation. */
  protected canResendConfirmation(): boolean {
    return !!this.accounts.Customer.sendConfirmation;
  }

  protected checkAddress(event: Event): void {
    event.preventDefault();
    void this.availability.run(
      () => this.accounts.Customer.signUpAvailability(this.emailInput()),
      ({ sign_up_availability, should_show_reminder }) => {
        this.shouldShowReminder.set(!!should_show_reminder);
        if (sign_up_availability) this.SignUp.emit(this.emailInput());
        else this.passwordStep.set(true);
      },
    );
  }

  protected signIn(event: Event): void {
    event.preventDefault();
    void this.attempt.run(
      () => this.customers.signIn(this.emailInput(), this.passwordInput(), this.configManager.actualEntity?.id),
      details => this.onCustomerSignIn.emit(details),
    );
  }

  protected async resendConfirmation(): Promise<void> {
    this.confirmationResponse.set('');
    try {
      this.confirmationResponse.set((await this.accounts.Customer.sendConfirmation?.(this.emailInput(), this.configManager.actualEntity?.id)) ?? '');
    } catch (reason) {
      this.confirmationResponse.set(failureText(reason));
    }
  }
}
