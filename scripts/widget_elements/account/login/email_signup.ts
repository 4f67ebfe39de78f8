import { Component, computed, inject, input, linkedSignal, output, signal, viewChild } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { ElementsConfigManager } from '../../../../web_platform/configuration/elements_config_manager';
import { CustomerManager } from '../../core/customer/customer_manager';
import { type CustomerRecord } from '../../core/customer/customer_records';
import { CaptchaElementComponent } from '../../core/maps/captcha_element';
import { Attempt } from '../form/attempt';
import { FormMessage } from '../form/form_message';
import { TextField } from '../form/text_field';

/** A shopper's new account. The server judges what is entered; the form only waits until nothing is missing. */
@Component({
  selector: 'ov-login-email-signup',
  imports: [CaptchaElementComponent, FormMessage, MatButton, MatProgressSpinner, TextField],
  templateUrl: './email_signup.html',
  styleUrls: ['../form/form.css', './login_screen.css'],
})
export class EmailSignupComponent {
  private readonly customers = inject(CustomerManager);
  private readonly configManager = inject(ElementsConfigManager);
  private readonly captcha = viewChild(CaptchaElementComponent);

  readonly email = input('');
  // the names that the flow's screens share
  readonly onCustomerSignIn = output<CustomerRecord>();
  /** Leads back to the ways of signing in. */
  readonly SignIn = output();

  protected readonly address = linkedSignal(() => this.email());
  protected readonly fullName = signal('');
  protected readonly password = signal('');
  protected readonly passwordConfirmation = signal('');
  protected readonly captchaToken = signal('');
  protected readonly attempt = new Attempt();
  protected readonly submitting = this.attempt.isRunning;

  protected readonly shouldRenderSignupVerification = computed(() => !!this.configManager.enableSignupCaptcha);
  protected readonly isReady = computed(() => {
    const needed = [this.fullName(), this.address(), this.password(), this.passwordConfirmation()];
    if (this.shouldRenderSignupVerification()) needed.push(this.captchaToken());
    return !this.submitting() && needed.every(Boolean);
  });

  protected async signUp(event: Event): Promise<void> {
    event.preventDefault();
    const merchantId = this.configManager.actualEntity?.id;
    const isDone = await this.attempt.run(
      () => this.customers.signUp(this.address(), this.fullName(), this.password(), this.passwordConfirmation(), merchantId, this.captchaToken()),
      details => this.onCustomerSignIn.emit(details),
    );
    // A solved challenge counts once.
    if (!isDone) this.captcha()?.resetCaptcha();
  }
}
