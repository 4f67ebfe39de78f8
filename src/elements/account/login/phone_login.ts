import { NgTemplateOutlet } from '@angular/common';
import { booleanAttribute, Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { CustomerApi } from '../../../common/customer/customer_api';
import { Attempt } from '../../../common/forms/attempt';
import { FormMessage } from '../../../common/forms/form_message';
import { TextField } from '../../../common/forms/text_field';
import { SignInForm } from './sign_in_form';

/**
 * A shopper signs in with a code from a text message. A known number gets the code at once and leads to "sign_in"; an
 * unknown one first needs a name and an address, and then leads to "sign_up".
 */
type PhoneLoginStep = 'availabilty_check' | 'request_token' | 'sign_in' | 'sign_up';

const SHORTEST_NUMBER = 10;
const BUTTON_TEXTS: Record<PhoneLoginStep, string> = { availabilty_check: 'Next', request_token: 'Sign In', sign_in: 'Login', sign_up: 'Login' };

@Component({
  selector: 'ov-login-phone-login',
  imports: [FormMessage, MatButton, NgTemplateOutlet, TextField],
  templateUrl: './phone_login.html',
  styleUrls: ['../../../common/forms/form.css', './login_screen.css'],
})
export class PhoneLoginComponent extends SignInForm {
  private readonly accounts = inject(CustomerApi).CustomerUser;

  readonly email = input('');
  readonly skipAvailabilityCheck = input(false, { transform: booleanAttribute });

  /** The code may come by text message before this has its answer, and is taken at once. */
  protected readonly sending = new Attempt();
  protected readonly step = linkedSignal<PhoneLoginStep>(() => (this.skipAvailabilityCheck() ? 'request_token' : 'availabilty_check'));
  protected readonly emailInput = linkedSignal(() => this.email());
  protected readonly nameInput = signal('');
  protected readonly phoneInput = signal('');
  protected readonly tokenInput = signal('');
  protected readonly buttonText = computed(() => BUTTON_TEXTS[this.step()]);

  protected submit(event: Event): void {
    event.preventDefault();
    const [phone, email, name, token] = [this.phoneInput(), this.emailInput(), this.nameInput(), this.tokenInput()];

    switch (this.step()) {
      case 'availabilty_check':
        // The server knows no unfinished number, and the shopper would be asked for a new account.
        if (phone.replace(/\D/g, '').length < SHORTEST_NUMBER) return this.attempt.errorMsg.set('Invalid phone number');
        return void this.attempt.run(
          () => this.accounts.signUpAvailability(undefined, phone),
          ({ sign_up_availability }) => {
            this.step.set(sign_up_availability ? 'request_token' : 'sign_in');
            if (!sign_up_availability) void this.sending.run(() => this.accounts.requestToken(undefined, undefined, phone));
          },
        );
      case 'request_token':
        return void this.attempt.run(
          () => this.accounts.requestToken(email, name, phone),
          () => this.step.set('sign_up'),
        );
      case 'sign_in':
        this.sending.errorMsg.set('');
        return void this.signInWith(() => this.customers.tokenLogIn(phone, token, this.merchantId));
      case 'sign_up':
        return void this.signInWith(() => this.customers.tokenSignUp(email, name, phone, token, this.merchantId));
    }
  }
}
