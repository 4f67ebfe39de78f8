import { inject, Injectable } from '@angular/core';
import { AddressManager } from '../../../common/addresses/address_manager';
import { getLocationData } from '../../../platform/client/calls/location_calls';
import { SarvikApiService } from '../../../common/api/sarvik_api_service';
import { type AddressRecord } from '../../../common/customer/address_model';
import { CustomerManager } from '../../../common/customer/customer_manager';

/** Where the shopper wants things brought, as far as it is known without asking. */
@Injectable({ providedIn: 'root' })
export class ShopperAddress {
  private readonly api = inject(SarvikApiService);
  private readonly addresses = inject(AddressManager);
  private readonly customers = inject(CustomerManager);

  /** Calls at once for a customer who is known. Returns the function that ends the registration. */
  onCustomerAddress(callback: (address: AddressRecord) => void): () => void {
    return this.customers.onChange(({ default_address }) => {
      if (default_address?.full_address) callback(default_address);
    });
  }

  /** The address chosen last, else the customer's own, else where the connection comes from. */
  async guess(): Promise<AddressRecord | undefined> {
    const { address } = await this.addresses.getLastLocation();
    if (address) return { full_address: address };
    const own = this.customersOwn();
    if (own) return own;
    const { city, zip, country_code } = await getLocationData(this.api);
    const text = [city, zip, country_code].filter(Boolean).join(' ');
    // The shopper may have signed in meanwhile.
    return this.customersOwn() ?? (text ? { full_address: text } : undefined);
  }

  private customersOwn(): AddressRecord | undefined {
    let own: AddressRecord | undefined;
    this.onCustomerAddress(known => (own = known))();
    return own;
  }
}
