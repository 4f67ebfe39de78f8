import { ownerOf } from '../../../platform/configuration/global_config';
import { titleCaseFilter } from '../../../common/filters/text_filters';
import { type ProductModel } from '../../../common/products/product_model';
import { placedLines } from '../../../common/ordering/placed_products';
import { type Id, type OrderLine } from '../../../platform/records/product_records';
import { invoiceNumber } from '../../invoices/invoice';
import { invoices } from '../../invoices/invoice_calls';
import { type PriceRow, type TotalsAnswer } from '../../../common/ordering/order_choices';
import { CheckoutService } from '../checkout_service';
import { NothingToBuy } from '../nothing_to_buy';
import { paymentMethodStep } from '../payments/payment_method_step';
import { paymentToken } from '../../../common/ordering/payment_token';
import { type ApiCalls } from '../../../common/api/api_calls';
import { noteThanks } from '../../../common/ordering/order_note';
import { type ArrivedOrder, hasNews, type PlacedOnce } from '../../../common/ordering/order_placement';
import { type CheckoutSection } from '../step';

interface Invoice {
  readonly id?: Id;
  readonly external_invoice_id?: string | null;
  readonly invoice_state?: string;
  readonly total_amount?: number;
  /** The units by the name of the amount. */
  readonly price_unit?: Readonly<Record<string, { readonly units?: number }>>;
  readonly payment_details?: { readonly price_descriptors?: readonly PriceRow[] };
  readonly referenced_orders?: readonly { readonly single_product_orders?: OrderLine[] }[];
}

interface Payment {
  readonly payment_method_id: Id | undefined;
}

/** Why an invoice in such a state takes no payment, or none besides the one that the bank is still working on. */
const SETTLED = new Map<string | undefined, string>([
  ['paid', '<p>This invoice has been paid</p>'],
  ['charging', '<p>The payment of this invoice is being processed</p>'],
]);

/** Pays for what a supplier has delivered. */
export class InvoiceCheckoutService extends CheckoutService<readonly ProductModel[], Payment> {
  private readonly invoices = invoices(this.api);
  private invoice: Invoice = {};

  /** Nothing else is asked here, so the merchant can't have switched it off on purpose. */
  private readonly paymentMethodStep = paymentMethodStep(this, { force_display: true });

  protected override sections(): readonly CheckoutSection[] {
    return [{ section: 'More Options', steps: [this.paymentMethodStep] }];
  }

  private get owner() {
    return ownerOf(this.configManager, this.purchase.merchantId);
  }

  private async fetchInvoice(): Promise<Invoice> {
    return this.invoices.fetchInvoice(this.owner, this.purchase.contextId);
  }

  protected override async loadItems(): Promise<void> {
    this.invoice = await this.fetchInvoice();
    if (SETTLED.has(this.invoice.invoice_state)) return this.isUnavailable.set(true);
    if (!this.invoice.referenced_orders) throw new NothingToBuy('Error with loading the invoice products');
    this.takeItems(this.billedLines());
  }

  private billedLines(): readonly ProductModel[] {
    return placedLines((this.invoice.referenced_orders ?? []).flatMap(({ single_product_orders = [] }) => single_product_orders));
  }

  override getErrorText(): string {
    return SETTLED.get(this.invoice.invoice_state) ?? '<p>Invoice does not exist</p>';
  }

  protected override async renewPrices(): Promise<void> {
    this.invoice = await this.fetchInvoice();
    this.order.set(this.billedLines());
    // Somebody else has paid it, or another tab. A payment of this page that got no answer is looked for.
    this.isUnavailable.set(SETTLED.has(this.invoice.invoice_state) && !hasNews(this.trail()));
  }

  protected override async getTotal(): Promise<TotalsAnswer | null> {
    return this.isUnavailable() ? null : { price_descriptors: invoiceRows(this.invoice) };
  }

  protected override request(): Payment {
    const data = this.checkoutData();
    return { payment_method_id: (data.credit_card && 'id' in data.credit_card && data.credit_card.id) || paymentToken(data) };
  }

  override async send(payment: Payment, api: ApiCalls): Promise<unknown> {
    const answer = await invoices(api).charge(this.owner, this.purchase.contextId, payment);
    if (answer?.error_message) throw `Payment failed: ${answer.error_message}`;
    return answer;
  }

  protected override orderContent(): string {
    return `invoice ${this.purchase.contextId}`;
  }

  protected override async latestOrder(): Promise<ArrivedOrder | undefined> {
    const { id, invoice_state } = await this.fetchInvoice();
    // The bank may still refuse. Until then nobody is told that it has worked, nor that he may pay again.
    if (invoice_state === 'charging') throw new Error('The invoice is being charged.');
    return invoice_state === 'paid' ? { id: this.getOrderId({ id })!, content: this.orderContent(), answer: { id } } : undefined;
  }

  /** An invoice that was paid before this page came up says so itself. */
  override async findEarlierOrder(): Promise<PlacedOnce | undefined> {
    const paid = await super.findEarlierOrder();
    if (!paid || this.invoice.invoice_state !== 'paid') return paid;
    noteThanks(paid.id);
    return undefined;
  }

  /** The buyer knows the invoice by its own number, and not by that of the payment. */
  override getOrderId(answer: { id?: Id } | null): Id | undefined {
    if (answer?.id == null) return undefined;
    const { id = answer.id, external_invoice_id } = this.invoice;
    return invoiceNumber({ id: String(id), external_invoice_id });
  }

  protected override trackBeginCheckout(): void {
    // What was delivered has been reported when it was ordered.
  }

  protected override sale(): undefined {
    // What was delivered has been reported when it was ordered.
  }
}

export function invoiceRows({ payment_details, price_unit = {}, total_amount }: Invoice): readonly PriceRow[] {
  if (payment_details?.price_descriptors) return payment_details.price_descriptors;
  const rows = Object.entries(price_unit).map(([key, { units }]) => ({ title: titleCaseFilter(key)!, value: `$${units}` }));
  return [...rows, { title: 'Total Amount', value: `$${total_amount}` }];
}
