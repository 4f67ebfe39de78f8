import { Component, computed, input, model } from '@angular/core';
import { TooltipDirective } from '../../../common/ui/tooltip/tooltip';
import { TextField } from '../../../common/forms/text_field';

/** What a store proves itself with to the distributor, as far as the distributor's validation method asks for it. */
@Component({
  selector: 'ov-login-store-proof',
  imports: [TextField, TooltipDirective],
  template: `
    @if (requiresLicenseNumber()) {
      <ov-text-field
        label="Liquor License Number *"
        name="license-number"
        pattern="[0-9]{1,}"
        inputmode="numeric"
        hint="Liquor License should contain numbers only"
        hook="license-number"
        required
        ovTooltip="Liquor License Number/Serial number"
        tooltipSide="right"
        [(value)]="licenseNumber"
      />
    }
    @if (requiresAccountNumber()) {
      <ov-text-field label="Account Number *" name="account-number" hook="account-number" required [(value)]="accountNumber" />
    }
  `,
  styles: ':host { display: contents }',
})
export class StoreProof {
  readonly validationMethod = input<string>();
  readonly licenseNumber = model('');
  readonly accountNumber = model('');

  protected readonly requiresLicenseNumber = computed(() => !!this.validationMethod()?.includes('license'));
  protected readonly requiresAccountNumber = computed(() => !!this.validationMethod()?.includes('account_number'));
}
