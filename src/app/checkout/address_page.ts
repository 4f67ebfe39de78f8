import { Component, input } from '@angular/core';
import { CustomerAddress } from '../../common/address_book/customer_address';
import { type AddressModel } from '../../common/customer/address_model';
import { ChoicePage } from './choice_page';

/** The customer's addresses. */
@Component({
  selector: 'ov-address-page',
  imports: [CustomerAddress],
  template: `
    <ov-customer-address
      [shouldShowSelect]="isChoice"
      [addressState]="modalState()"
      [merchant]="shell.merchant()"
      [chosen]="shell.address()"
      (closed)="take($event)"
    />
  `,
  styleUrl: './choice_page.css',
})
export class AddressPage extends ChoicePage {
  readonly modalState = input<'Payment' | 'Billing'>();

  protected take(address: AddressModel | undefined): void {
    if (this.modalState() !== 'Billing') this.shell.address.set(address);
    this.close();
  }
}
