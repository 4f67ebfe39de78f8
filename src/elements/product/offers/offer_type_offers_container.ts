import { Component, computed, input, signal } from '@angular/core';
import { type Id, type ProductRecord } from '../../../platform/records/product_records';
import { type ProductModel } from '../../../common/products/product_model';
import { fromJson } from '../../../common/ui/from_json';
import { MerchantColors } from '../../../common/ui/theme/merchant_colors';
import { followedProduct } from '../followed_product';
import { ModalLocation } from './modal_location';
import { OfferTypeOffersComponent } from './offer_type_offers';
import { formattedAddress, ProductOffersAddressComponent, type AddressValue } from './product_offers_address';

/** What the current store offers for a product at the shopper's address, and a way to name another address. */
@Component({
  selector: 'ov-offer-type-offers-conatiner', // spelled so by pages
  imports: [OfferTypeOffersComponent, ProductOffersAddressComponent],
  hostDirectives: [MerchantColors],
  template: `
    <div class="ov-element ov-offers">
      @if (isReady()) {
        <ov-offer-type-offers [productId]="model()?.id" [optionId]="optionId()" [merchantId]="merchantId()" [address]="address()" />
      }
      <ov-product-offers-address [modalLocation]="modalLocation()" (addressChanged)="takeAddress($event)" />
    </div>
  `,
  styleUrl: '../look.css',
  styles: `
    .ov-offers {
      display: grid;
      gap: 12px;
    }
  `,
})
export class OfferTypeOffersContainerComponent {
  readonly product = input(undefined, { transform: fromJson<ProductRecord | ProductModel> });
  readonly optionId = input<Id | null>();
  readonly modalLocation = input<number | string | null>(ModalLocation.underElement);

  protected readonly model = followedProduct(this.product);
  protected readonly merchantId = computed(() => this.model()?.merchants?.[0]?.merchant_id);
  protected readonly address = signal('');
  protected readonly isReady = computed(() => !!this.address() && this.model()?.id != null);

  protected takeAddress(address: AddressValue): void {
    this.address.set(formattedAddress(address));
  }
}
