import { Component, inject, output, signal } from '@angular/core';
import { FormsModule, type NgForm } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { type CustomerModel } from '../../../common/customer/customer_model';
import { type CustomerRecord } from '../../../common/customer/customer_records';
import { SignInObstacle } from '../../../common/customer/sign_in_obstacle';
import { CensoredPhonePipe } from '../../../common/filters/pipes';
import { EMAIL_HINT, EMAIL_PATTERN } from '../../../common/forms/email_address';
import { FORM_MESSAGES } from '../../../common/forms/form_messages';
import { FormMessage } from '../../../common/forms/form_message';
import { MatchesDirective } from '../../../common/forms/matches';
import { MerchantLogo } from '../../../common/ui/merchant_logo';
import { Themed } from '../../../common/ui/theme/themed';
import { PHONE_PATTERN } from './phone_pattern';
import { SignInSteps } from './sign_in_steps';
import { SignUpRequest } from './sign_up_request';
import { VisibleName } from '../../../common/ui/visible_name';

/** Where the numbers are that `PHONE_PATTERN` takes. */
const COUNTRY = { country_code: 1 };

/**
 * A new account, with a password or with a number that gets a code:
 *
 *     <ov-customer-register [merchantId]="id" (onRegister)="…" (onClose)="…" />
 *
 * `CustomerLogin` says through `SignUpRequest` what the shopper has typed there.
 */
@Component({
  selector: 'ov-customer-register',
  imports: [
    VisibleName,
    CensoredPhonePipe,
    FORM_MESSAGES,
    FormMessage,
    FormsModule,
    MatButton,
    MatchesDirective,
    MatFormFieldModule,
    MatInput,
    MerchantLogo,
    SignInObstacle,
  ],
  hostDirectives: [Themed],
  templateUrl: './customer_register.html',
  styleUrls: ['../../../common/forms/form.css', './login_screens.css'],
})
export class CustomerRegister extends SignInSteps<'password' | 'token' | 'token_verify'> {
  private readonly reason = inject(SignUpRequest).take();

  readonly onRegister = output<CustomerModel>();
  /** Back to the sign-in. */
  readonly onClose = output();

  protected readonly firstStep = this.reason.unknown === 'phone' ? 'token' : 'password';
  protected readonly step = signal<'password' | 'token' | 'token_verify'>(this.firstStep);
  /** The address or number with which the sign-in has found nobody. */
  protected readonly unknown = this.reason.unknown === 'phone' ? this.reason.phone_number : this.reason.email;

  protected readonly name = signal('');
  protected readonly email = signal(this.reason.email ?? '');
  protected readonly phoneNumber = signal(this.reason.phone_number ?? '');
  protected readonly password = signal('');
  protected readonly confirmation = signal('');
  protected readonly token = signal('');
  private hasSentToken = false;

  protected readonly phonePattern = PHONE_PATTERN;
  protected readonly emailPattern = EMAIL_PATTERN;
  protected readonly emailHint = EMAIL_HINT;
  /** First and last name. Phones put a blank behind a word that they complete. */
  protected readonly fullName = String.raw`\s*\S+(\s+\S+)+\s*`;

  protected register({ valid }: NgForm): void {
    if (!valid) return;
    const request = () => this.customers.signUp(this.email(), this.name().trim(), this.password(), this.confirmation(), this.merchantId());
    this.signUp('Password', request, 'register with password failed');
  }

  /** Sends a code to the phone. */
  protected initTokenUser(form?: NgForm): void {
    if (form?.invalid) return;
    this.token.set('');
    void this.ask(
      () => this.accounts.CustomerUser.requestToken(this.email(), this.name().trim(), this.phoneNumber(), COUNTRY),
      () => {
        this.analytics.trackEvent('Customer', 'Register', this.hasSentToken ? 'init token retry' : 'Init token');
        this.show('token_verify');
        if (this.hasSentToken) this.notice.set('We have sent you another sms');
        this.hasSentToken = true;
      },
      'init token failed',
    );
  }

  protected createUserWithToken({ valid }: NgForm): void {
    if (!valid) return;
    const request = () => this.customers.tokenSignUp(this.email(), this.name().trim(), this.phoneNumber(), this.token(), this.merchantId(), COUNTRY);
    this.signUp('Token', request, 'Token register failed');
  }

  private signUp(way: string, request: () => PromiseLike<CustomerRecord>, failed: string): void {
    const succeed = (customer: CustomerModel) => {
      this.analytics.trackEvent('Customer', 'Register', way);
      this.onRegister.emit(customer);
    };
    this.signInWith(request, succeed, failed);
  }
}
