import { inject } from '@angular/core';
import { type ApiCalls } from '../../common/api/api_calls';
import { SarvikApiService } from '../../common/api/sarvik_api_service';
import { Session } from '../../common/customer/session';
import { shownSince, type Till } from '../../common/ordering/place/buy';
import { type OrderTrail } from '../../common/ordering/look_for/order_trail';
import { type Offer } from '../../common/ordering/place/slip';
import { CartModel } from '../../common/products/cart_model';
import { cents } from '../../platform/cart/money';
import { corporateOrders } from '../../platform/client/calls/corporate_order_calls';
import { type GiftLine } from '../../platform/records/corporate_order_records';
import { type Id } from '../../platform/records/product_records';
import { giftsText } from './corporate_order';
import { type OrderEditor } from './order_editor';

/** Sells what changes the price of a placed order: other gifts, and more people who get them. */
export class GiftChange implements Till {
  readonly api = inject(SarvikApiService);
  readonly session = inject(Session);

  constructor(private readonly editor: OrderEditor) {}

  get openForms() {
    return this.editor.openForms;
  }

  get search() {
    return this.editor.search;
  }

  /** The order as it stands, whose recipients another tab may have changed. */
  readonly totals = {
    known: () => Promise.resolve(),
    renew: async () => {
      await this.editor.totals.renew();
      if (!this.editor.order()!.isChangeable) throw 'The order is being prepared, and can no longer be changed.';
    },
  };

  private readonly content = () => {
    const order = this.editor.order();
    return order ? contentOf(order.getSingleProductOrders(), order.getReceivers()) : '';
  };
  readonly since = shownSince(this.content);

  offer(): Offer | undefined {
    const order = this.editor.order();
    if (!order?.hasUnorderedChanges) return undefined;
    const gifts = order.otherGifts();
    // Trackers have heard of the order.
    return { content: this.content(), total: cents(order.total), request: { cart_content: gifts && this.cartOf(gifts) }, sale: undefined };
  }

  /** The server takes gifts in the form of a cart. */
  private cartOf(gifts: readonly GiftLine[]) {
    const products = gifts.map(({ product, option, price, quantity }) => ({
      ...product,
      merchant_id: product.merchant_id ?? option?.merchant_id,
      is_in_stock_product: true,
      option,
      price,
      quantity,
    }));
    return new CartModel({ offer_type: this.editor.products.cart().offer_type, products }).constructCorporateOrdersCart();
  }

  /** There is nothing left to order, and no button. */
  saysWhyNot(): boolean {
    return !this.editor.order()?.hasUnorderedChanges;
  }

  trail(): OrderTrail {
    const { merchantId, customerId } = this.editor;
    const orderId = this.editor.order()?.id;
    return {
      kind: `changes of corporate order ${orderId}`,
      customerId: customerId(),
      latestOrder: async () => {
        const stored = await corporateOrders(this.api).get(merchantId(), orderId);
        const content = contentOf(stored.single_product_orders ?? [], stored.recipients ?? []);
        return { id: this.versionOf(content), content, answer: stored };
      },
    };
  }

  /** The order stays the same one. What tells that a change has arrived is what it holds. */
  private versionOf(content: string): Id {
    return `${this.editor.order()?.id}: ${content}`;
  }

  async send(request: object, api: ApiCalls): Promise<unknown> {
    const { cart_content } = request as { cart_content?: object };
    const [calls, merchantId, order] = [corporateOrders(api), this.editor.merchantId(), this.editor.order()!];
    for (const newcomer of order.getNewcomers()) await this.editor.recipients.store(order, newcomer);
    return cart_content ? calls.updateProducts(merchantId, order.id, cart_content) : calls.get(merchantId, order.id);
  }

  getOrderId(answer: unknown): Id | undefined {
    return answer ? this.versionOf(this.content()) : undefined;
  }

  tellFailure(reason: unknown): void {
    this.editor.showFailure(reason, "could not update order's products, please try again");
  }
}

const contentOf = (gifts: readonly GiftLine[], { length }: readonly unknown[]) => `${giftsText(gifts)} for ${length}`;
