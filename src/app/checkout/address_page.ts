import { Component, input } from '@angular/core';
import { CustomerAddress } from '../../common/address_book/customer_address';
import { ChoicePage } from './choice_page';

/** The customer's addresses. */
@Component({
  selector: 'ov-address-page',
  imports: [CustomerAddress],
  template: ` <ov-customer-address [shouldShowSelect]="isChoice" [addressState]="modalState()" [merchant]="shell.merchant()" (closed)="close()" /> `,
  styleUrl: './choice_page.css',
})
export class AddressPage extends ChoicePage {
  readonly modalState = input<'Payment' | 'Billing'>();
}
