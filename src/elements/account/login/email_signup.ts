import { Component, computed, input, linkedSignal, output, signal, viewChild } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { CaptchaElementComponent } from '../../../common/captcha/captcha_element';
import { FormMessage } from '../../../common/forms/form_message';
import { TextField } from '../../../common/forms/text_field';
import { SignInForm } from './sign_in_form';
import { VisibleName } from '../../../common/ui/visible_name';

/** A shopper's new account. The server judges what is entered; the form only waits until nothing is missing. */
@Component({
  selector: 'ov-login-email-signup',
  imports: [VisibleName, CaptchaElementComponent, FormMessage, MatButton, MatProgressSpinner, TextField],
  templateUrl: './email_signup.html',
  styleUrls: ['../../../common/forms/form.css', './login_screen.css'],
})
export class EmailSignupComponent extends SignInForm {
  private readonly captcha = viewChild(CaptchaElementComponent);

  readonly email = input('');
  /** Leads back to the ways of signing in. */
  readonly SignIn = output();

  protected readonly address = linkedSignal(() => this.email());
  protected readonly fullName = signal('');
  protected readonly password = signal('');
  protected readonly passwordConfirmation = signal('');
  protected readonly captchaToken = signal('');
  protected readonly submitting = this.attempt.isRunning;

  protected readonly shouldRenderSignupVerification = computed(() => !!this.configManager.enableSignupCaptcha);
  protected readonly isReady = computed(() => {
    const needed = [this.fullName(), this.address(), this.password(), this.passwordConfirmation()];
    // A page without the service's key can't ask; the server says whether it does without.
    if (this.shouldRenderSignupVerification() && window.OV_CLOURFLARE_TURNSTILE_CLIENT_KEY) needed.push(this.captchaToken());
    return !this.submitting() && needed.every(Boolean);
  });

  protected async signUp(event: Event): Promise<void> {
    event.preventDefault();
    // A password manager fills and presses in one go, before the button is drawn anew. So the button takes every press.
    if (!this.isReady()) return;
    const isDone = await this.signInWith(() =>
      this.customers.signUp(this.address(), this.fullName(), this.password(), this.passwordConfirmation(), this.merchantId, this.captchaToken()),
    );
    // A solved challenge counts once.
    if (!isDone) this.captcha()?.resetCaptcha();
  }
}
