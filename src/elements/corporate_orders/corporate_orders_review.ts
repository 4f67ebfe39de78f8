import { Component, computed, input, type OnInit, output } from '@angular/core';
import { formatPrice } from '../../common/products/format_price';
import { PlacingNote } from '../../common/ordering/place/placing_note';
import { ProductModel } from '../../common/products/product_model';
import { BeautifyKeyPipe } from '../../common/texts/text_pipes';
import { ProductImageComponent } from '../product/picture/product_image';
import { ProductPriceComponent } from '../product/price/product_price';
import { type GiftLine } from '../../platform/records/corporate_order_records';
import { type CorporateOrder } from './corporate_order';
import { NavigationButtonsComponent } from './navigation_buttons';
import { type OrderEditor } from './order_editor';

/** What each recipient gets. */
@Component({
  selector: 'ov-corporate-order-products-summary',
  imports: [ProductImageComponent, ProductPriceComponent],
  template: `
    @for (card of cards(); track $index) {
      <li class="ov-gift">
        <div class="ov-gift-picture"><ov-product-image size="medium" [product]="card.product" /></div>
        <div class="ov-gift-name">{{ card.product.name }}</div>
        <div class="ov-gift-option">{{ card.option }}</div>
        <div class="ov-gift-price">
          <ov-product-price [product]="card.product" />
          @if (card.quantity > 1) {
            <span>x {{ card.quantity }}qt ({{ card.total }})</span>
          }
        </div>
      </li>
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: repeat(auto-fill, minmax(min(100%, 170px), 1fr));
      gap: 24px 20px;
    }
    .ov-gift {
      min-width: 0;
      list-style: none;
    }
    .ov-gift-picture {
      position: relative;
      height: 180px;
      margin-bottom: 12px;
      border-radius: 8px;
      background: var(--ov-product-ground, #f4f2ee);
      overflow: hidden;
    }
    .ov-gift-name {
      font-weight: 600;
      line-height: 1.3;
    }
    .ov-gift-option {
      color: var(--ov-text-quiet);
      font-size: 14px;
    }
    .ov-gift-price {
      display: flex;
      flex-wrap: wrap;
      gap: 0 8px;
      align-items: baseline;
      font-size: 15px;
    }
  `,
  host: { role: 'list', 'aria-label': 'Products' },
})
export class CorporateOrderProductsSummaryComponent {
  readonly corporateOrder = input.required<CorporateOrder>();
  protected readonly cards = computed(() => this.corporateOrder().getSingleProductOrders().map(toCard));
}

export function toCard({ product, option, price, quantity }: GiftLine) {
  const { size, vintage } = option?.option_params ?? {};
  return {
    // The product as it was ordered, whatever else the merchant offers of it.
    product: new ProductModel({ ...product, option, merchants: undefined, price, quantity, is_in_stock_product: true }),
    option: size ? `${size.quantity} ${size.measure}` : vintage,
    quantity,
    total: formatPrice(price * quantity),
  };
}

/** The sums of the order, and the button that sends it off. */
@Component({
  selector: 'ov-corporate-orders-review',
  imports: [BeautifyKeyPipe, CorporateOrderProductsSummaryComponent, NavigationButtonsComponent, PlacingNote],
  template: `
    <div class="ov-step-head">
      <h3 aria-level="2" class="ov-step-title">Summary</h3>
      <ov-navigation-buttons
        showBack
        [continueText]="corporateOrder().isDraft ? 'Place Order' : 'Change Order'"
        [showContinue]="corporateOrder().isDraft || corporateOrder().hasUnorderedChanges"
        (onBackClicked)="onBackClicked.emit()"
        (onContinueClicked)="editor().place()"
      />
    </div>
    <ov-placing-note [isPlacing]="editor().isSending()" [search]="editor().search()" />
    @if (!corporateOrder().isDraft) {
      <div role="status">
        <p class="ov-review-headline">We have received your order and we'll be in touch with you soon.</p>
        @if (corporateOrder().getState() === 'pending') {
          <p class="ov-step-text">You can make changes to the order until it's approved.</p>
        }
        @if (hasOtherGifts()) {
          <p class="ov-step-text">You have chosen other gifts. Everybody gets those that you have ordered until you press "Change Order".</p>
        }
        @if (corporateOrder().getNewcomers().length) {
          <p class="ov-step-text">You have added recipients. They get their gift once you press "Change Order".</p>
        }
      </div>
    }
    <div class="ov-review-sums">
      <div><b>Status</b>: {{ corporateOrder().getState() ?? '' | beautifyKey }}</div>
      <div><b>Recipients</b>: {{ count() }}</div>
      <div><b>Per Recipient</b>: {{ formatPrice(price()) }}</div>
      <div><b>Total</b>: {{ formatPrice(corporateOrder().total) }}</div>
    </div>
    <ov-corporate-order-products-summary [corporateOrder]="corporateOrder()" />
  `,
  styles: `
    .ov-review-headline {
      margin: 0 0 4px;
      font-size: 18px;
      font-weight: 600;
    }
    .ov-review-sums {
      display: grid;
      gap: 4px;
    }
  `,
  styleUrl: './step.css',
})
export class CorporateOrdersReviewComponent implements OnInit {
  readonly editor = input.required<OrderEditor>();
  readonly corporateOrder = input.required<CorporateOrder>();
  readonly onBackClicked = output();

  ngOnInit(): void {
    this.editor().beginCheckout();
  }

  protected readonly formatPrice = formatPrice;
  protected readonly hasOtherGifts = computed(() => this.corporateOrder().otherGifts() !== undefined);
  protected readonly count = computed(() => this.corporateOrder().getReceivers().length);
  protected readonly price = computed(() => this.corporateOrder().getPricePerRecipient());
}
