import { inject, Injectable } from '@angular/core';
import { notifyRemote } from '../../../web_platform/runtime/remote_calls';
import { type AddressRecord } from './address_model';
import { CustomerManager } from './customer_manager';
import { type CustomerService } from './customer_service';

/** Changes the customer at the server; everybody else on the page hears of it. */
@Injectable({ providedIn: 'root' })
export class CustomerOwnerService implements CustomerService {
  private readonly customers = inject(CustomerManager);

  async addDeliveryAddress(address: AddressRecord, flags?: AddressRecord): Promise<void> {
    notifyRemote('Customer_CustomerAddressAdded', { result: 0, data: await this.customers.addAddress(address, flags) });
  }

  async addBillingAddress(address: AddressRecord, flags?: AddressRecord): Promise<void> {
    notifyRemote('Customer_CustomerBillingAddressAdded', { result: 0, data: await this.customers.addBillingAddress(address, flags) });
  }

  changeDeliveryAddress({ id }: AddressRecord, changes: AddressRecord) {
    return this.customers.updateAddress({ ...changes, id });
  }

  changeBillingAddress(address: AddressRecord, changes: AddressRecord) {
    if (!this.customers.customer.isBilledOnly(address)) return this.customers.setDefaultBillingAddress(address);
    return this.customers.updateBillingAddress({ ...changes, id: address.id });
  }

  removeDeliveryAddress(address: AddressRecord) {
    return this.customers.deleteAddress(address);
  }

  removeBillingAddress(address: AddressRecord) {
    return this.customers.deleteBillingAddress(address);
  }

  changePhoneNumber(phone_number: string) {
    return this.customers.updateDetails({ phone_number });
  }

  async logout(): Promise<void> {
    await this.customers.signOut();
    this.customers.afterCustomerSignOut();
  }
}
