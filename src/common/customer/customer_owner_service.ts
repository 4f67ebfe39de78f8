import { inject, Injectable } from '@angular/core';
import { notifyRemote } from '../../platform/runtime/remote_calls';
import { ANALYTICS_DISPATCHER } from '../services/page_services';
import { type AddressRecord, regionOf } from './address_model';
import { CustomerManager } from './customer_manager';
import { type CustomerService } from './customer_service';

/** Changes the customer at the server; everybody else on the page hears of it. */
@Injectable({ providedIn: 'root' })
export class CustomerOwnerService implements CustomerService {
  private readonly analytics = inject(ANALYTICS_DISPATCHER);
  private readonly customers = inject(CustomerManager);

  async addDeliveryAddress(address: AddressRecord, flags?: AddressRecord): Promise<void> {
    const data = await this.counted('addDeliveryAddress', address, this.customers.addAddress(address, flags));
    notifyRemote('Customer_CustomerAddressAdded', { result: 0, data });
  }

  async addBillingAddress(address: AddressRecord, flags?: AddressRecord): Promise<void> {
    const data = await this.counted('addBillingAddress', address, this.customers.addBillingAddress(address, flags));
    notifyRemote('Customer_CustomerBillingAddressAdded', { result: 0, data });
  }

  changeDeliveryAddress(address: AddressRecord, changes: AddressRecord) {
    return this.counted('changeDeliveryAddress', address, this.customers.updateAddress({ ...changes, id: address.id }));
  }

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

  async logout(): Promise<void> {
    await this.customers.signOut();
    this.customers.afterCustomerSignOut();
  }
}
