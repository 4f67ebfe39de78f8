import { inject, Injectable } from '@angular/core';
import { BaseWidgetController } from '../widget/base_widget_controller';
import { type AddressRecord } from './address_model';
import { type CustomerService } from './customer_service';

type Changes = { [Change in keyof CustomerService]: (...given: Parameters<CustomerService[Change]>) => PromiseLike<unknown> };

/** Asks the account's frame, through the merchant's page. What has changed comes from there to everybody, see `page_customer.ts`. */
@Injectable({ providedIn: 'root' })
export class CustomerWidgetService implements Changes {
  private readonly widget = inject<BaseWidgetController<'Cart'>>(BaseWidgetController);

  addDeliveryAddress(address: AddressRecord, params?: AddressRecord) {
    return this.widget.makeCall('addDeliveryAddress', { address, params });
  }

  addBillingAddress(address: AddressRecord, params?: AddressRecord) {
    return this.widget.makeCall('addBillingAddress', { address, params });
  }

  changeDeliveryAddress(address: AddressRecord, isDefault: AddressRecord) {
    return this.widget.makeCall('editDeliveryAddress', { address, isDefault });
  }

  changeBillingAddress(address: AddressRecord, isDefault: AddressRecord) {
    return this.widget.makeCall('editBillingAddress', { address, isDefault });
  }

  removeDeliveryAddress(address: AddressRecord) {
    return this.widget.makeCall('removeDeliveryAddress', { address });
  }

  removeBillingAddress(address: AddressRecord) {
    return this.widget.makeCall('removeBillingAddress', { address });
  }

  changePhoneNumber(number: string) {
    return this.widget.makeCall('customerPhoneChange', number);
  }

  logout() {
    return this.widget.makeCall('customerLogout');
  }
}
