import { Component, inject, input, type OnInit } from '@angular/core';
import { type Id } from '../../../platform/records/product_records';
import { CART_STORE } from '../../../common/cart_store';
import { ProductsCheckoutItemComponent } from '../items/products_checkout_item';
import { type BillEntry } from '../../../common/ordering/price/build_descriptors';
import { PriceDescriptorsComponent } from '../totals/price_descriptors';
import { ConfirmationDetailsComponent } from './confirmation_details';
import { ConfirmationHeaderComponent } from './confirmation_header';
import { type ConfirmedOrder } from './confirmed_order';

/** The bill and the bottles of a placed order. */
@Component({
  selector: 'ov-confirmation-order',
  imports: [PriceDescriptorsComponent, ProductsCheckoutItemComponent],
  template: `
    <ov-price-descriptors data-hook="price-descriptors" [priceDescriptors]="priceDescriptors()" />
    <ov-products-checkout-item data-hook="products-checkout-item" [isStatic]="true" [order]="checkoutData().items" />
  `,
})
export class ConfirmationOrderComponent {
  readonly checkoutData = input.required<ConfirmedOrder>();
  readonly priceDescriptors = input.required<readonly BillEntry[]>();
}

/** Thanks for an order and says what happens next. */
@Component({
  selector: 'ov-checkout-confirmation',
  imports: [ConfirmationDetailsComponent, ConfirmationHeaderComponent, ConfirmationOrderComponent],
  template: `
    <div class="ov-confirmation" data-hook="checkout-confirmation">
      <ov-confirmation-header data-hook="checkout-confirmation-header" [context]="context()" [purchaseId]="purchaseId()" [checkoutData]="checkoutData()" />
      @if (context() === 'products') {
        <hr class="ov-confirmation-line" />
        <div class="ov-confirmation-columns">
          <ov-confirmation-details data-hook="checkout-confirmation-details" [context]="context()" [checkoutData]="checkoutData()" />
          <ov-confirmation-order data-hook="checkout-confirmation-order" [checkoutData]="checkoutData()" [priceDescriptors]="priceDescriptors()" />
        </div>
      }
    </div>
  `,
  styleUrl: './checkout_confirmation.css',
})
export class CheckoutConfirmationComponent implements OnInit {
  private readonly cartStore = inject(CART_STORE);

  readonly context = input<string>();
  readonly purchaseId = input<Id>();
  readonly priceDescriptors = input<readonly BillEntry[]>([]);
  readonly checkoutData = input.required<ConfirmedOrder>();

  /** The page's cart still holds what was bought. What is sold without it, such as tickets, may be another store's. */
  ngOnInit(): void {
    const { merchantId } = this.checkoutData();
    const isFromCart = ['products', '', undefined].includes(this.context());
    if (isFromCart && merchantId != null) void this.cartStore.syncCart(merchantId);
  }
}
