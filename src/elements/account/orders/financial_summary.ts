import { Component, computed, input } from '@angular/core';
import { sumOf } from '../../../platform/cart/money';
import { formatPrice } from '../../../common/products/format_price';
import { type InvoiceAmounts, type OrderRecord } from '../../../common/ordering/history/order_records';

type AmountField = 'subtotal_amount' | 'tax_amount' | 'total_amount';

const OWN_ROWS = new Set(['subtotal_amount', 'tax_amount', 'total_amount']);

/** What orders or an invoice come to. */
@Component({
  selector: 'ov-order-history-financial-summary',
  template: `
    <dl class="ov-sums">
      <div class="ov-sum">
        <dt>SubTotal</dt>
        <dd data-hook="order-history-item-subtotal">{{ price(amounts().subtotal) }}</dd>
      </div>
      @if (amounts().tax > 0) {
        <div class="ov-sum" data-hook="tax-amount">
          <dt>Tax</dt>
          <dd data-hook="order-history-item-tax-total">{{ price(amounts().tax) }}</dd>
        </div>
      }
      @if (amounts().deliveryFee > 0) {
        <div class="ov-sum" data-hook="delivery-fee">
          <dt>Delivery Fee</dt>
          <dd data-hook="order-history-delivery-fee-amount">{{ price(amounts().deliveryFee) }}</dd>
        </div>
      }
      @for (row of others(); track $index) {
        <div class="ov-sum" data-hook="other-amount">
          <dt>{{ row.title }}</dt>
          <dd>{{ row.value }}</dd>
        </div>
      }
      <div class="ov-sum ov-is-total">
        <dt>Total</dt>
        <dd data-hook="order-history-item-total">{{ price(amounts().total) }}</dd>
      </div>
    </dl>
  `,
  styles: `
    .ov-sums {
      display: grid;
      gap: 8px;
      max-width: 280px;
      margin: 16px 0 0 auto;
    }
    .ov-sum {
      display: flex;
      justify-content: space-between;
      font-size: 14px;
      font-variant-numeric: tabular-nums;
      line-height: 20px;
    }
    .ov-sum :is(dt, dd) {
      margin: 0;
      padding: 0;
      font-weight: inherit;
    }
    .ov-is-total {
      font-size: 18px;
      font-weight: 600;
      line-height: 24px;
    }
  `,
})
export class OrderHistoryFinancialSummaryComponent {
  readonly orders = input<OrderRecord[]>();
  /** Goes before the orders. */
  readonly invoice = input<InvoiceAmounts>();

  protected readonly price = formatPrice;
  protected readonly amounts = computed(() => {
    const invoice = this.invoice();
    if (!invoice) return { subtotal: this.#sum('subtotal_amount'), tax: this.#sum('tax_amount'), deliveryFee: 0, total: this.#sum('total_amount') };
    const { price_unit, invoice_items, total_amount } = invoice;
    return {
      subtotal: price_unit?.subtotal_amount?.units ?? 0,
      tax: price_unit?.tax_amount?.units ?? 0,
      deliveryFee: invoice_items?.find(({ item_type }) => item_type === 'DELIVERY_CHARGE')?.subtotal_amount?.units ?? 0,
      total: total_amount ?? 0,
    };
  });

  /** Coupon, delivery, tip and credit, as the record has them: without these the sum would not add up. */
  protected readonly others = computed(() => {
    const bills = this.invoice() ? [this.invoice()!.payment_details?.price_descriptors] : (this.orders() ?? []).map(order => order.price_descriptors);
    return bills.flatMap(rows => (rows ?? []).filter(({ key }) => key && !OWN_ROWS.has(key) && !(this.amounts().deliveryFee && key.startsWith('delivery'))));
  });

  #sum(field: AmountField): number {
    return sumOf((this.orders() ?? []).map(order => order[field]));
  }
}
