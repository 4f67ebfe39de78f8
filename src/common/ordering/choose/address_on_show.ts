import { linkedSignal, type WritableSignal } from '@angular/core';
import { sameId } from '../../../platform/records/same_id';
import { type AddressModel } from '../../customer/address_model';
import { type CustomerModel } from '../../customer/customer_model';
import { followedCustomer } from '../../customer/followed_customer';

/**
 * Where an order goes: it begins with the account's default address. Another one may become that in another tab or on the shopper's phone,
 * and changes nothing while he has this order before him. Needs an injection context.
 */
export function addressOnShow(isOnShow = () => true): WritableSignal<AddressModel | undefined> {
  const customer = followedCustomer();
  return linkedSignal<{ customer: CustomerModel; isOnShow: boolean }, AddressModel | undefined>({
    source: () => ({ customer: customer(), isOnShow: isOnShow() }),
    computation: ({ customer: { addresses, default_address }, isOnShow }, before) => {
      const shown = isOnShow ? before?.value : undefined;
      // As the account has it by now.
      return (shown && addresses.find(({ id }) => sameId(id, shown.id))) ?? default_address;
    },
  });
}
