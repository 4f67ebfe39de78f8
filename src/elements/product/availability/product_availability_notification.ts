import { Component, computed, DestroyRef, inject, input, signal, type OnInit } from '@angular/core';
import { type ProductRecord } from '../../../platform/records/product_records';
import { type ProductModel } from '../../../common/products/product_model';
import { type AddressRecord } from '../../../common/customer/address_model';
import { fromJson } from '../../../common/ui/from_json';
import { MerchantColors } from '../../../common/ui/theme/merchant_colors';
import { noticeChoicesOutside } from '../notice_choices_outside';
import { followedProduct } from '../followed_product';
import { formattedAddress, ProductOffersAddressComponent } from '../offers/product_offers_address';
import { ShopperAddress } from '../offers/shopper_address';
import { ProductOffersAvailabilityNotificationComponent } from './product_offers_availability_notification';

/** The notice for one product of one store; it finds out by itself where the shopper is. */
@Component({
  selector: 'ov-product-availability-notification',
  imports: [ProductOffersAddressComponent, ProductOffersAvailabilityNotificationComponent],
  hostDirectives: [MerchantColors],
  template: `
    @if (model(); as model) {
      <ov-product-offers-availability-notification
        class="square-design"
        [addressObj]="address()"
        [productId]="model.id"
        [productQuery]="productQuery()"
        [merchant]="model.getSelectedMerchant() ?? model.merchants?.[0]"
      />
      @if (hasLookedInVain()) {
        <ov-product-offers-address (addressChanged)="address.set({ full_address: formattedAddress($event) })" />
      }
    }
  `,
  styleUrl: '../look.css',
  styles: ':host { display: block }',
})
export class ProductAvailabilityNotificationComponent implements OnInit {
  private readonly shopperAddress = inject(ShopperAddress);
  private readonly destroyRef = inject(DestroyRef);

  readonly product = input(undefined, { transform: fromJson<ProductRecord | ProductModel> });
  protected readonly model = followedProduct(this.product);
  protected readonly productQuery = computed(() => [this.model()?.option?.option_params]);
  protected readonly address = signal<AddressRecord | undefined>(undefined);
  protected readonly hasLookedInVain = signal(false);
  protected readonly formattedAddress = formattedAddress;

  constructor() {
    noticeChoicesOutside(this.product);
  }

  ngOnInit(): void {
    this.destroyRef.onDestroy(this.shopperAddress.onCustomerAddress(address => this.address.set(address)));
    void this.findAddress();
  }

  private async findAddress(): Promise<void> {
    try {
      const address = await this.shopperAddress.guess();
      if (address) this.address.set(address);
    } catch (error) {
      console.warn("The shopper's address is not known:", error);
    }
    this.hasLookedInVain.set(!this.address());
  }
}
