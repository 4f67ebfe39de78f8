import { Component, computed, input } from '@angular/core';
import { type AddressModel } from '../../../common/customer/address_model';

/** "Home", the street, and "New York, NY, 10024 #4B". */
@Component({
  selector: 'ov-address-lines',
  template: `
    <strong>{{ address().title || 'Home' }}</strong>
    <span>{{ address().street_address }}</span>
    <span>{{ place() }}</span>
  `,
  styles: `
    :host,
    :host > * {
      display: block;
    }
    span {
      font-size: 14px;
    }
  `,
})
export class AddressLines {
  readonly address = input.required<AddressModel>();
  protected readonly place = computed(() => {
    const { city, state, zipcode, apt } = this.address();
    return [city, state, zipcode].filter(Boolean).join(', ') + (apt ? ` #${apt}` : '');
  });
}
