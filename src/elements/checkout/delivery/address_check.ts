import { signal, untracked } from '@angular/core';
import { type Id } from '../../../platform/records/product_records';
import { type AddressModel } from '../../../common/customer/address_model';
import { type OfferType } from '../../../platform/client/records';
import { type CheckoutData } from '../checkout_data';
import { type CheckoutService } from '../checkout_service';

export type WaysOfDelivery = Readonly<Partial<Record<OfferType, boolean>>>;

/**
 * Finds out whether and how a store brings the order to the chosen address. Shoppers only say that they want it brought;
 * where the store doesn't deliver but ships, the order becomes a shipment.
 */
export class AddressCheck {
  /** To none of these does a store deliver. */
  readonly undeliverableAddresses = signal<ReadonlySet<Id | undefined>>(new Set());
  /** The rest of the checkout waits for it. */
  readonly isServed = signal(false);
  /** Undefined after a failure. */
  private latest: Promise<void> | undefined = Promise.resolve();

  constructor(
    private readonly checkout: CheckoutService,
    private readonly waysTo: (address: AddressModel) => Promise<WaysOfDelivery>,
  ) {}

  /** For whoever needs the answer; after a failure it is asked again. */
  settled(): Promise<void> {
    return this.latest ?? this.start();
  }

  /** Call it when the offer type or the address has changed. */
  start(): Promise<void> {
    this.isServed.set(false);
    this.takeDefaultAddress();
    const check: Promise<void> = this.check(() => check === this.latest);
    this.latest = check;
    check.catch(() => {
      if (check === this.latest) this.latest = undefined;
    });
    return check;
  }

  private async check(isLatest: () => boolean): Promise<void> {
    const { address, offer_type } = untracked(this.checkout.checkoutData);
    if (!address || offer_type === 'pick_up') return;
    const ways = await this.waysTo(address);
    if (!isLatest()) return;
    const way = (['delivery', 'shipping'] as const).find(type => ways[type]);
    if (!way) this.undeliverableAddresses.update(addresses => new Set([...addresses, address.id]));
    this.change(way ? { offer_type: way } : { address: undefined });
    this.isServed.set(Boolean(way));
    this.checkout.priceMayChange();
  }

  private takeDefaultAddress(): void {
    const { address, billingAddress, offer_type } = untracked(this.checkout.checkoutData);
    if (offer_type === 'pick_up') return;
    const { default_address, billing_address } = untracked(this.checkout.customer);
    const isKnownInVain = untracked(this.undeliverableAddresses).has(default_address?.id);
    this.change({ address: address ?? (isKnownInVain ? undefined : default_address), billingAddress: billingAddress ?? billing_address });
  }

  private change(data: Partial<CheckoutData>): void {
    this.checkout.checkoutData.update(before => ({ ...before, ...data }));
  }
}
