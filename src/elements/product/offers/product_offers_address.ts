import { Component, computed, DestroyRef, effect, type ElementRef, inject, Injector, input, linkedSignal, output, untracked, viewChild } from '@angular/core';
import { mdiInformationOutline, mdiNavigationVariantOutline } from '@mdi/js';
import { AddressManager } from '../../../common/addresses/address_manager';
import { type Place } from '../../../common/addresses/place_address';
import { Icon } from '../../../common/ui/icon/icon';
import { ModalLocation } from './modal_location';
import { shopperAddress } from './shopper_address';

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
export class ProductOffersAddressComponent {
  private readonly addresses = inject(AddressManager);
  private readonly injector = inject(Injector);
  private readonly destroyRef = inject(DestroyRef);

  readonly initialAddress = input<string | null>();
  readonly modalLocation = input<number | string | null>(ModalLocation.underElement);
  /** Empty as soon as nobody's address is known any more. */
  readonly addressChanged = output<AddressValue>();

  protected readonly icons = { mdiInformationOutline, mdiNavigationVariantOutline };
  private readonly known = shopperAddress(() => !this.initialAddress());
  /** What the shopper chooses holds until he moves or goes. */
  private readonly value = linkedSignal<AddressValue>(() => this.initialAddress() || (this.known.address()?.full_address ?? ''));
  protected readonly address = computed(() => formattedAddress(this.value()));
  protected readonly hasLookedInVain = computed(() => !this.address() && !this.known.isLookingUp());
  private readonly changeLink = viewChild<ElementRef<HTMLElement>>('changeLink');

  constructor() {
    effect(() => {
      const value = this.value();
      if (value !== this.initialAddress()) untracked(() => this.addressChanged.emit(value));
    });
  }

  protected async changeAddress(): Promise<void> {
    const { openAddressSelector } = await import('./product_offers_address_selector');
    const place = await openAddressSelector(this.injector, {
      address: this.address(),
      element: this.changeLink()?.nativeElement,
      modalLocation: this.modalLocation(),
    });
    if (!place || this.destroyRef.destroyed) return;
    this.addresses.storeAddress(place);
    this.value.set(place);
  }
}
