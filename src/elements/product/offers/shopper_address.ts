import { computed, inject, type Signal } from '@angular/core';
import { AddressManager } from '../../../common/addresses/address_manager';
import { SarvikApiService } from '../../../common/api/sarvik_api_service';
import { type AddressRecord } from '../../../common/customer/address_model';
import { CustomerManager } from '../../../common/customer/customer_manager';
import { SignedInUser } from '../../../common/customer/signed_in_user';
import { loaded } from '../../../common/loading/loaded';
import { getLocationData } from '../../../platform/client/calls/location_calls';

/**
 * Where the shopper wants things brought, as far as it is known without asking: the customer's own address, else the one chosen
 * last, else where the connection comes from. It moves with him, and is gone as soon as he is.
 */
export function shopperAddress(isWanted: () => boolean = () => true): { address: Signal<AddressRecord | undefined>; isLookingUp: Signal<boolean> } {
  const [api, addresses, customers, user] = [inject(SarvikApiService), inject(AddressManager), inject(CustomerManager), inject(SignedInUser)];
  const own = computed(() => (customers.customer.default_address?.full_address ? customers.customer.default_address : undefined));
  const guess = loaded({
    for: () => (isWanted() && !own() ? { visitor: user.visitor() } : undefined),
    ask: async () => {
      const { address } = await addresses.getLastLocation();
      if (address) return { full_address: address };
      const { city, zip, country_code } = await getLocationData(api);
      return { full_address: [city, zip, country_code].filter(Boolean).join(' ') };
    },
  });
  return {
    address: computed(() => own() ?? (guess.value()?.full_address ? guess.value() : undefined), {
      equal: (one, other) => one?.full_address === other?.full_address,
    }),
    isLookingUp: computed(() => guess.state() === 'loading'),
  };
}
