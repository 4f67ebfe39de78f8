import { Component, computed, inject, input } from '@angular/core';
import { ProductsHelper } from '../../../common/products/products_helper';
import { OrderProductItemsComponent } from '../../account/orders/product_items';
import { isPlainClick } from '../../../common/ui/plain_click';
import { ProfilePageService } from '../../account/profile/profile_page_service';
import { type GroupedOrder } from './billed_orders';
import { VisibleName } from '../../../common/ui/visible_name';

/** An order that an invoice bills. */
@Component({
  selector: 'ov-invoice-item-order',
  imports: [VisibleName, OrderProductItemsComponent],
  template: `
    @if (order().id; as id) {
      <h3 class="ov-billed-order">
        <a class="ov-billed-link" aria-label="Go to order screen" [attr.href]="address()" (click)="goToOrder(id, $event)"
          ><span ovVisibleName keepsLabel>Order #{{ id }}</span></a
        >
      </h3>
    }
    <ov-order-product-items isStatic [products]="products()" />
  `,
  styles: `
    :host {
      display: block;
      padding-top: 16px;
    }
    .ov-billed-order {
      margin: 0;
      font-size: 16px;
      font-weight: 600;
      line-height: 24px;
    }
    .ov-billed-link {
      color: var(--ov-action-text);
      text-decoration: none;
      overflow-wrap: anywhere;
    }
    .ov-billed-link:focus-visible {
      border-radius: 2px;
      outline: 2px solid var(--ov-action-text);
      outline-offset: 2px;
    }
    @media (hover: hover) {
      .ov-billed-link:hover {
        text-decoration: underline;
      }
    }
  `,
})
export class InvoiceItemOrderComponent {
  private readonly profile = inject(ProfilePageService);

  readonly order = input.required<GroupedOrder>();

  protected readonly products = computed(() => ProductsHelper.fromSpos(this.order().singleProductOrders));
  protected readonly address = computed(() => this.profile.getItemHref('order_history_item', this.order().id ?? ''));

  protected goToOrder(id: string, event: MouseEvent): void {
    if (isPlainClick(event)) this.profile.goToItem('order_history_item', id);
  }
}
