import { Component, computed, effect, input, linkedSignal, output } from '@angular/core';
import { addressLine } from '../../addresses/place_address';
import { type AddressRecord } from '../../customer/address_model';
import { fieldsOf, reportOf, type BillingField, type BillingReport } from './billing_address';

interface Entry {
  field: BillingField;
  label: string;
  id: string;
  hook: string;
  /** How the browser knows it. */
  autocomplete: string;
}

const ENTRIES: readonly Entry[] = [
  { field: 'streetAddress', label: 'Street Address*', id: 'cc-address', hook: 'street-address-input', autocomplete: 'billing address-line1' },
  { field: 'apt', label: 'Apt', id: 'cc-apt', hook: 'apt-input', autocomplete: 'billing address-line2' },
  { field: 'city', label: 'City*', id: 'cc-city', hook: 'city-input', autocomplete: 'billing address-level2' },
  { field: 'state', label: 'State*', id: 'cc-state', hook: 'state-input', autocomplete: 'billing address-level1' },
  { field: 'postalCode', label: 'Zip Code*', id: 'postal-code', hook: 'cc-postal-code', autocomplete: 'billing postal-code' },
];

/** The address that the card's bank knows. */
@Component({
  selector: 'ov-billing-address-fields',
  template: `
    <p class="ov-billing-title">Please fill the billing address used with the card above:</p>
    <div class="ov-billing-fields">
      @for (entry of entries; track entry.field) {
        <div class="ov-field" [class]="'ov-billing-' + entry.field">
          <label class="ov-label" [class.invalid]="isInvalid(entry.field)" [for]="entry.id">{{ entry.label }}</label>
          <input
            #field
            class="ov-input"
            type="text"
            [id]="entry.id"
            [name]="entry.id"
            [autocomplete]="entry.autocomplete"
            [attr.data-hook]="entry.hook"
            [attr.aria-invalid]="isInvalid(entry.field) || null"
            [value]="fields()[entry.field]"
            (input)="enter(entry.field, field.value)"
          />
        </div>
      }
    </div>
  `,
  styleUrls: ['./fields.css', './billing_address_fields.css'],
})
export class BillingAddressFieldsComponent {
  readonly initialBillingAddress = input<AddressRecord | null>();
  readonly showErrors = input(false);
  readonly paymentGateway = input<string | undefined>('');
  // the name that the hosts know
  readonly onAddressUpdated = output<BillingReport>();

  protected readonly entries = ENTRIES;
  // The checkout may hand over the same address as another object; what was typed stays then.
  private readonly initialFields = computed(() => fieldsOf(this.initialBillingAddress(), this.paymentGateway()), {
    equal: (one, other) => JSON.stringify(one) === JSON.stringify(other),
  });
  protected readonly fields = linkedSignal(() => this.initialFields());
  /** For whoever hides the fields. */
  readonly line = computed(() => {
    const { streetAddress, apt, city, state, postalCode } = this.fields();
    return addressLine({ street_address: [streetAddress, apt].filter(Boolean).join(', '), city, state, zipcode: postalCode });
  });
  private readonly report = computed(() => reportOf(this.fields(), this.paymentGateway()));

  constructor() {
    effect(() => this.onAddressUpdated.emit(this.report()));
  }

  protected enter(field: BillingField, value: string): void {
    this.fields.update(fields => ({ ...fields, [field]: value }));
  }

  protected isInvalid(field: BillingField): boolean {
    return this.showErrors() && this.report().invalidFieldKeys.includes(field);
  }
}
