import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { ElementsConfigManager } from '../../../platform/configuration/elements_config_manager';
import { loaded } from '../../../common/loading/loaded';
import { SarvikApiService } from '../../../common/api/sarvik_api_service';
import { merchantUserAccounts } from '../../../common/customer/account_calls';
import { TooltipDirective } from '../../../common/ui/tooltip/tooltip';
import { getPrivacyPolicyPage, getTermsOfServicePage } from '../../stores/store_calls';
import { Attempt } from '../../../common/forms/attempt';
import { FormMessage } from '../../../common/forms/form_message';
import { TextField } from '../../../common/forms/text_field';
import { refusalText } from './refusal_text';
import { StoreProof } from './store_proof';
import { VisibleName } from '../../../common/ui/visible_name';

/** A store asks to become the distributor's customer. Nobody is signed in by it; the distributor writes back. */
@Component({
  selector: 'ov-login-wholesale-signup',
  imports: [VisibleName, FormMessage, MatButton, StoreProof, TextField, TooltipDirective],
  templateUrl: './wholesale_signup.html',
  styleUrls: ['../../../common/forms/form.css', './login_screen.css', './wholesale_signup.css'],
})
export class WholesaleSignupComponent {
  private readonly sarvik = inject(SarvikApiService);
  private readonly configManager = inject(ElementsConfigManager);

  readonly validationMethod = input<string>();
  readonly email = input('');

  protected readonly nameHelp = "This represents the person's name not the name of the store";
  protected readonly firstName = signal('');
  protected readonly lastName = signal('');
  protected readonly address = linkedSignal(() => this.email());
  protected readonly phoneNumber = signal('');
  protected readonly licenseNumber = signal('');
  protected readonly accountNumber = signal('');
  protected readonly password = signal('');
  protected readonly passwordConfirmation = signal('');
  protected readonly checkboxValue = signal(false);

  private readonly terms = loaded({ for: () => this.configManager.merchantId, ask: id => getTermsOfServicePage(this.sarvik, id) });
  private readonly privacyPolicy = loaded({ for: () => this.configManager.merchantId, ask: id => getPrivacyPolicyPage(this.sarvik, id) });
  protected readonly tosPage = computed(() => this.terms.value()?.url);
  protected readonly privacyPolicyPage = computed(() => this.privacyPolicy.value()?.url);

  protected readonly attempt = new Attempt();
  protected readonly successMsg = signal('');
  private readonly refusal = signal('');
  protected readonly errorMsg = computed(
    () => this.refusal() || (this.attempt.errorMsg() && refusalText(this.attempt.errorMsg(), this.configManager.signUpErrorMessage)),
  );

  protected signUp(event: Event): void {
    event.preventDefault();
    this.successMsg.set('');
    this.refusal.set(this.checkboxValue() ? '' : 'You need to agree to our terms of service to proceed');
    if (this.refusal()) return;
    void this.attempt.run(
      () =>
        merchantUserAccounts(this.sarvik, this.sarvik.owner).signUp({
          first_name: this.firstName(),
          last_name: this.lastName(),
          email: this.address(),
          phone_number: this.phoneNumber(),
          password: this.password(),
          password_confirmation: this.passwordConfirmation(),
          external_account_id: this.accountNumber(),
          license_number: this.licenseNumber(),
          distributor_id: this.configManager.actualEntity?.id,
        }),
      answer => this.successMsg.set(answer),
    );
  }
}
