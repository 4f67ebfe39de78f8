import { inject } from '@angular/core';
import { ItemOrders } from '../../../common/item_checkout/item_orders';
import { type Id } from '../../../platform/records/product_records';
import { itemOrders, type OrderItem } from '../../../platform/client/calls/item_order_calls';
import { type TotalsAnswer } from '../../../common/ordering/order_choices';
import { type ApiCalls } from '../../../common/api/api_calls';
import { CheckoutService } from '../checkout_service';
import { paymentToken } from '../../../common/ordering/payment_token';

export interface DirectOrder {
  readonly id: Id;
}

interface Thing {
  readonly id?: Id;
}

interface Request {
  readonly token: string | undefined;
  readonly items: OrderItem[];
}

/** Sells one thing that no cart holds. */
export abstract class DirectOrderCheckoutService<Item extends Thing> extends CheckoutService<Item, Request> {
  protected readonly payments = itemOrders(this.api);

  protected abstract orderItem(thing: Item): OrderItem;

  protected override getTotal(): Promise<TotalsAnswer | null> {
    return this.payments.previewOrder(this.purchase.merchantId, this.orderItems());
  }

  protected override request(): Request {
    return { token: paymentToken(this.checkoutData()), items: this.orderItems() };
  }

  override send({ token, items }: Request, api: ApiCalls): PromiseLike<unknown> {
    return itemOrders(api).placeOrder(this.purchase.merchantId, token, items);
  }

  private orderItems(): OrderItem[] {
    const thing = this.order();
    return thing ? [this.orderItem(thing)] : [];
  }

  private readonly orders = inject(ItemOrders);

  override leaveItems(): void {
    super.leaveItems();
    this.orders.purchases.update(count => count + 1);
  }

  override getOrderId(answer: Partial<DirectOrder> | null): Id | undefined {
    return answer?.id;
  }
}
