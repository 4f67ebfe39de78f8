import { Component, input, output } from '@angular/core';
import { settings } from '../../../../settings';
import { type MerchantRecord } from '../../../platform/records/merchant_model';
import { type ProductOption } from '../../../platform/records/product_records';
import { openableSite } from '../../../common/openable_address';
import { type ProductModel } from '../../../common/products/product_model';
import { type PreferredMerchant } from '../../stores/store_calls';
import { ProductCartActionsComponent } from '../cart_actions/product_cart_actions';
import { OfferTypeOffersComponent } from '../offers/offer_type_offers';
import { ModalLocation } from '../offers/modal_location';
import { ProductOffersAddressComponent, type AddressValue } from '../offers/product_offers_address';
import { ProductPriceDiscountComponent } from '../options/product_price_discount';
import { ProductOffersMerchantSelectionComponent } from './product_offers_merchant_selection';

/** The product as the chosen store sells it, and the other stores. */
@Component({
  selector: 'ov-product-offers-conatiner', // spelled so by pages
  imports: [
    OfferTypeOffersComponent,
    ProductCartActionsComponent,
    ProductOffersAddressComponent,
    ProductOffersMerchantSelectionComponent,
    ProductPriceDiscountComponent,
  ],
  template: `
    <div class="ov-product-offers-container">
      <ov-product-price-discount [option]="product().option" [displayParams]="displayParams()" />
      <ov-product-cart-actions styleGuide="product-page" [product]="product()" />
      @if (address()) {
        <ov-offer-type-offers [productId]="product().id" [optionId]="product().currentOptionId" [merchantId]="merchant().id" [address]="address()" />
      }
      <ov-product-offers-address [initialAddress]="initialAddress()" [modalLocation]="center" (addressChanged)="addressChanged.emit($event)" />
      @if (availableMerchants().length > 1) {
        <ov-product-offers-merchant-selection
          [merchantId]="merchant().id"
          [availableMerchants]="availableMerchants()"
          [product]="product()"
          (setMerchant)="setMerchant.emit($event)"
        />
      }
      <p class="disclaimer">
        This order will be fulfilled by
        @if (website(); as website) {
          <a target="_blank" rel="noopener" [href]="website">{{ merchant().name }}</a>
        } @else {
          {{ merchant().name }}
        }
        - a licensed Customer on the <a target="_blank" rel="noopener" [href]="operatorSite">ORVALIA</a> network
      </p>
    </div>
  `,
  styles: `
    .ov-product-offers-container {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: 16px;
    }
    .disclaimer {
      margin: 0;
      color: var(--ov-text-quiet);
      font-size: 12px;
      line-height: 16px;
    }
    .disclaimer a {
      color: inherit;
    }
  `,
})
export class ProductOffersContainerComponent {
  readonly product = input.required<ProductModel>();
  readonly merchant = input.required<MerchantRecord>();
  readonly availableMerchants = input.required<PreferredMerchant[]>();
  readonly displayParams = input<ProductOption>();
  readonly address = input<string>();
  readonly initialAddress = input<string>();
  readonly setMerchant = output<PreferredMerchant>();
  readonly addressChanged = output<AddressValue>();

  protected readonly center = ModalLocation.center;
  protected readonly operatorSite = settings.operatorSite;
  protected readonly website = () => openableSite(this.merchant().website);
}
