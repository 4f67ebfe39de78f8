import type { ApiResponse } from '../client/api_response';
import type { Order, OrderCustomer, OrderTotal, SuccessfulOrder } from '../client/records';
import { CartLines, type Moment } from './cart_lines';
import { isForNow, isSameDay, orderOf, orderWithChoices, type OrderBody } from './cart_order';
import { sumOf } from './money';

/** Lets merchants' scripts order a cart by themselves: its total, the order made from it, and placing that. Our screens use `buy()`. */
export abstract class OrderableCart extends CartLines {
  #latestTotals = 0;

  getTotal(tax?: number): number {
    if (tax) this.order.tax = tax;
    const { tip, shippingOption, deliveryFee, discount, storeCredit } = this.order;
    return sumOf([this.getSubTotal(), this.order.tax, tip, shippingOption?.amount, deliveryFee?.amount, -discount, -storeCredit]);
  }

  setTip(amount: number | string): number {
    if (this.isShipping()) amount = this.tip = 0;
    this.order.tip = Number(amount) || 0;
    return this.order.tip;
  }

  samePickupDay(one: Moment, other: Moment): boolean {
    return isSameDay(one, other);
  }

  willPickupToday(): boolean {
    return this.isPickup() && (!this.pickupDay || isSameDay(this.pickupDay, new Date()));
  }

  isForToday(): boolean {
    return this.willPickupToday();
  }

  isForNow(): boolean {
    return isForNow(this);
  }

  setOrderNote(note: string | undefined, attach: boolean): void {
    this.order_note = note;
    this.attach_note = attach;
  }

  generateCartStructure(isPortfolioMode?: boolean): OrderBody {
    return orderOf(this, isPortfolioMode);
  }

  async getTotals(
    customer: OrderCustomer | undefined,
    useStoreCredit?: boolean,
    originUrl?: string,
    shippingOption?: string,
    orderOptions?: unknown,
    isPortfolioMode?: boolean,
  ): Promise<ApiResponse<OrderTotal>> {
    const request = ++this.#latestTotals;
    const order = orderWithChoices(this, { useStoreCredit, shippingOption, orderOptions, isPortfolioMode });
    const response = await window.Sarvik.getTotal(customer, order as Order, originUrl);
    // Only the newest answer fits what the shopper sees.
    if (response.result === 0 && request === this.#latestTotals) this.#takeTotals(response.data);
    return response;
  }

  #takeTotals(total: OrderTotal = {}): void {
    Object.assign(this.order, {
      tax: total.tax,
      discount: total.discount,
      discountedSubtotal: total.discounted_subtotal_amount,
      storeCredit: total.store_credit_used,
      deliveryFee: total.delivery_fee,
      shippingOptions: total.shipping_options,
      shippingOption: total.shipping_option,
    });
  }

  generateOrder(
    customer: OrderCustomer,
    originUrl?: string,
    useStoreCredit?: boolean,
    shippingOption?: string,
    orderOptions?: unknown,
    isPortfolioMode?: boolean,
  ): PromiseLike<ApiResponse<SuccessfulOrder>> {
    const order = orderWithChoices(this, { useStoreCredit, shippingOption, orderOptions, isPortfolioMode });
    const { address, ...withoutAddress } = customer;
    if (!this.isPickup() && !(address?.street_address && address.city && address.state && address.zipcode)) {
      throw new Error('All address fields must be provided if not pick_up');
    }
    return window.Sarvik.placeOrder(customer.id!, this.isPickup() ? withoutAddress : customer, order as Order, originUrl);
  }
}
