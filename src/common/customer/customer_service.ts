import { inject, Injectable } from '@angular/core';
import { notifyRemote } from '../../platform/runtime/remote_calls';
import { ANALYTICS_DISPATCHER } from '../services/page_services';
import { type AddressRecord, regionOf } from './address_model';
import { CustomerManager } from './customer_manager';

/**
 * What the screens of the framed cart, the framed account and the phone app change of the signed-in customer. Who reads,
 * reads `inject(CustomerManager).customer` in all of them; the answers here say no more than that a change is made.
 *
 * It asks the server. In the framed cart `CustomerWidgetService` stands in its place (see `src/app/starter.ts`), which asks the
 * account's frame.
 *
 * A refusal fails with a text that may be shown, in both. A form keeps what was typed and shows it:
 *
 *     await this.attempt.run(() => this.customer.addDeliveryAddress(address, { default: true }), () => this.closed.emit());
 */
@Injectable({ providedIn: 'root' })
export class CustomerService {
  private readonly analytics = inject(ANALYTICS_DISPATCHER);
  private readonly customers = inject(CustomerManager);

  /** `flags`, such as `{ default: true }`, say what the new address is for. */
  async addDeliveryAddress(address: AddressRecord, flags?: AddressRecord) {
    const data = await this.counted('addDeliveryAddress', address, this.customers.addAddress(address, flags));
    notifyRemote('Customer_CustomerAddressAdded', { result: 0, data });
  }

  async addBillingAddress(address: AddressRecord, flags?: AddressRecord) {
    const data = await this.counted('addBillingAddress', address, this.customers.addBillingAddress(address, flags));
    notifyRemote('Customer_CustomerBillingAddressAdded', { result: 0, data });
  }

  /** Changes these fields and no others. `{ default: true }` chooses the address. */
  changeDeliveryAddress(address: AddressRecord, changes: AddressRecord) {
    return this.counted('changeDeliveryAddress', address, this.customers.updateAddress({ ...changes, id: address.id }));
  }

  /** Takes a delivery address, too, which then is also billed to. */
  changeBillingAddress(address: AddressRecord, changes: AddressRecord) {
    if (!this.customers.customer.isBilledOnly(address)) {
      return this.counted('changeDeliveryAddress', address, this.customers.setDefaultBillingAddress(address));
    }
    return this.counted('changeBillingAddress', address, this.customers.updateBillingAddress({ ...changes, id: address.id }));
  }

  removeDeliveryAddress(address: AddressRecord) {
    return this.counted('removeDeliveryAddress', address, this.customers.deleteAddress(address));
  }

  removeBillingAddress(address: AddressRecord) {
    return this.counted('removeBillingAddress', address, this.customers.deleteBillingAddress(address));
  }

  /** The merchant's analytics hear of what has succeeded. */
  private async counted<Answer>(change: string, address: AddressRecord, request: PromiseLike<Answer>): Promise<Answer> {
    const answer = await request;
    this.analytics.trackEvent('Customer', change, regionOf(address));
    return answer;
  }

  changePhoneNumber(phone_number: string) {
    return this.customers.updateDetails({ phone_number });
  }

  async logout() {
    await this.customers.signOut();
    this.customers.afterCustomerSignOut();
  }
}
