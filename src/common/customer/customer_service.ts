import { inject, Injectable } from '@angular/core';
import { type AddressRecord } from './address_model';
import { CustomerOwnerService } from './customer_owner_service';

/** The answers say nothing else: the changed record comes to everybody who reads `CustomerManager.customer`. */
type Done = PromiseLike<unknown>;

/**
 * What the screens of the framed cart, the framed account and the phone app change of the signed-in customer. Who reads,
 * reads `inject(CustomerManager).customer` in all of them.
 *
 * Two do it, and the page chooses at start:
 *
 * - `CustomerOwnerService` asks the server. It is there unless a page says otherwise.
 * - `CustomerWidgetService` asks the account's frame, through the merchant's page. The framed cart provides it, with
 *   `PaymentWidgetService`, see `src/app/starter.ts`.
 *
 * A refusal fails with a text that may be shown, in both. A form keeps what was typed and shows it:
 *
 *     await this.attempt.run(() => this.customer.addDeliveryAddress(address, { default: true }), () => this.closed.emit());
 */
@Injectable({ providedIn: 'root', useFactory: () => inject(CustomerOwnerService) })
export abstract class CustomerService {
  /** `flags`, such as `{ default: true }`, say what the new address is for. */
  abstract addDeliveryAddress(address: AddressRecord, flags?: AddressRecord): Done;
  abstract addBillingAddress(address: AddressRecord, flags?: AddressRecord): Done;
  /** Changes these fields and no others. `{ default: true }` chooses the address. */
  abstract changeDeliveryAddress(address: AddressRecord, changes: AddressRecord): Done;
  /** Takes a delivery address, too, which then is also billed to. */
  abstract changeBillingAddress(address: AddressRecord, changes: AddressRecord): Done;
  abstract removeDeliveryAddress(address: AddressRecord): Done;
  abstract removeBillingAddress(address: AddressRecord): Done;
  abstract changePhoneNumber(number: string): Done;
  abstract logout(): Done;
}
