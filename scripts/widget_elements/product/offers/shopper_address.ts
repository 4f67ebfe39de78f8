import { inject, Injectable } from '@angular/core';
import { AddressManager } from '../../core/addresses/address_manager';
import { getLocationData } from '../../core/addresses/location_calls';
import { SarvikApiService } from '../../core/api/sarvik_api_service';
import { type AddressRecord } from '../../core/customer/address_model';
import { CustomerManager } from '../../core/customer/customer_manager';
import { RemoteCustomerStore } from '../../core/customer/remote_customer_store';

/** Where the shopper wants things brought, as far as it is known without asking. */
@Injectable({ providedIn: 'root' })
export class ShopperAddress {
  private readonly api = inject(SarvikApiService);
  private readonly addresses = inject(AddressManager);
  /** The customer lives in one of the two, depending on whose page this is. */
  private readonly customers = [inject(RemoteCustomerStore), inject(CustomerManager)];

  /** Calls at once for a customer who is known. Returns the function that ends the registration. */
  onCustomerAddress(callback: (address: AddressRecord) => void): () => void {
    const tell = (customer: { default_address?: AddressRecord } | null | undefined) => {
      if (customer?.default_address?.full_address) callback(customer.default_address);
    };
    const registrations = this.customers.map(source => source.onChange(tell));
    return () => registrations.forEach(end => end());
  }

  /** The address chosen last, else the customer's own, else where the connection comes from. */
  async guess(): Promise<AddressRecord | undefined> {
    const { address } = await this.addresses.getLastLocation();
    if (address) return { full_address: address } as AddressRecord;
    let own: AddressRecord | undefined;
    this.onCustomerAddress(known => (own = known))();
    if (own) return own;
    const { city, zip, country_code } = await getLocationData(this.api);
    const text = [city, zip, country_code].filter(Boolean).join(' ');
    return text ? ({ full_address: text } as AddressRecord) : undefined;
  }
}
