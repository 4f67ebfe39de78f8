import { Component, DestroyRef, type ElementRef, inject, Injector, input, linkedSignal, output, signal, viewChild, type OnInit } from '@angular/core';
import { mdiInformationOutline, mdiNavigationVariantOutline } from '@mdi/js';
import { AddressManager } from '../../../common/addresses/address_manager';
import { type Place } from '../../../common/addresses/place_address';
import { Icon } from '../../../common/ui/icon/icon';
import { ModalLocation } from './modal_location';
import { ShopperAddress } from './shopper_address';

/** A text, or the place that the shopper picked in the maps service's list. */
export type AddressValue = string | Place;

export function formattedAddress(address: AddressValue): string {
  return typeof address === 'string' ? address : (address.formatted_address ?? '');
}

/** Names the address that offers are based on. Finds one by itself unless it is given one, and asks when it finds none. */
@Component({
  selector: 'ov-product-offers-address',
  imports: [Icon],
  templateUrl: './product_offers_address.html',
  styleUrls: ['../text_button.css', './product_offers_address.css'],
})
export class ProductOffersAddressComponent implements OnInit {
  private readonly addresses = inject(AddressManager);
  private readonly shopperAddress = inject(ShopperAddress);
  private readonly injector = inject(Injector);
  private readonly destroyRef = inject(DestroyRef);

  readonly initialAddress = input<string | null>();
  readonly modalLocation = input<number | string | null>(ModalLocation.underElement);
  readonly addressChanged = output<AddressValue>();

  protected readonly icons = { mdiInformationOutline, mdiNavigationVariantOutline };
  protected readonly address = linkedSignal(() => this.initialAddress() ?? '');
  protected readonly hasLookedInVain = signal(false);
  private readonly changeLink = viewChild<ElementRef<HTMLElement>>('changeLink');
  #isChosen = false;

  ngOnInit(): void {
    if (this.initialAddress()) return;
    this.destroyRef.onDestroy(this.shopperAddress.onCustomerAddress(({ full_address }) => this.settle(full_address!)));
    if (!this.address()) void this.#find();
  }

  async #find(): Promise<void> {
    try {
      const address = await this.shopperAddress.guess();
      // Meanwhile the shopper may have named an address, or left.
      if (address && !this.#isChosen && !this.destroyRef.destroyed) this.settle(address.full_address!);
    } catch (error) {
      console.warn("The shopper's address is not known:", error);
    }
    this.hasLookedInVain.set(!this.address());
  }

  protected async changeAddress(): Promise<void> {
    const { openAddressSelector } = await import('./product_offers_address_selector');
    const place = await openAddressSelector(this.injector, {
      address: this.address(),
      element: this.changeLink()?.nativeElement,
      modalLocation: this.modalLocation(),
    });
    if (!place || this.destroyRef.destroyed) return;
    this.#isChosen = true;
    this.addresses.storeAddress(place);
    this.settle(place);
  }

  private settle(address: AddressValue): void {
    this.address.set(formattedAddress(address));
    this.addressChanged.emit(address);
  }
}
