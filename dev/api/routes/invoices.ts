/** What a distributor or a store bills to its business customers. */
import { found, type Call, type Routes } from '../call.ts';
import { record, text, texts } from '../fields.ts';
import { cents, dollars } from '../shop/money.ts';
import { ordersOf } from '../shop/orders.ts';
import { page } from '../shop/search.ts';
import { accountHolder } from './business_users.ts';

export const invoiceRoutes: Routes = {
  'GET :owners/:owner/payments/invoices/sent': call => {
    const criteria = record(call.fields['ransack_criteria']);
    const states = texts(criteria['invoice_state_in']);
    const ids = texts([criteria['id_in'], call.fields['id_in']]);
    const searched = text(criteria['text_search_array_cont']).toLowerCase();
    const [field, direction] = text(call.fields['sort']).split(' ');
    const invoices = invoicesOf(call).filter(
      invoice =>
        (states.length === 0 || states.includes(invoice.invoice_state)) && (ids.length === 0 || ids.includes(invoice.id)) && invoice.id.includes(searched),
    );
    const sorted = field
      ? invoices.toSorted(
          (one, other) => (direction === 'desc' ? -1 : 1) * String(record(one)[field]).localeCompare(String(record(other)[field]), 'en', { numeric: true }),
        )
      : invoices;
    return { invoices: page(sorted, call.fields, 10), count: invoices.length };
  },
  'GET :owners/:owner/payments/invoices/sent/:invoice': invoiceIn,
  'POST :owners/:owner/payments/invoices/sent/:invoice/charge': call => {
    const invoice = invoiceIn(call);
    if (invoice.invoice_state === 'paid') return { id: invoice.id, error_message: 'This invoice has been paid already.' };
    if (!text(call.fields['payment_method_id'])) return { id: invoice.id, error_message: 'Please choose a payment method.' };
    call.shop.paidInvoices.add(invoice.id);
    return { id: invoice.id, error_message: '' };
  },
};

/** One invoice for each order, the newest still open. */
function invoicesOf(call: Call) {
  const { owners, owner } = call.params;
  const merchantId = owners === 'distributors' ? '201' : owner!;
  return ordersOf(call.shop, accountHolder(call).id, merchantId).map(({ record: order }, index) => {
    const id = `invoice-${order.short_id}`;
    const isPaid = index > 1 || call.shop.paidInvoices.has(id);
    return {
      id,
      external_invoice_id: null,
      invoice_state: isPaid ? 'paid' : 'pending',
      invoice_due_date: new Date(Date.parse(order.created_at) + 30 * 86_400_000).toISOString(),
      created_at: order.created_at,
      total_amount: order.total_amount,
      invoice_pdf_url: null,
      price_unit: {
        subtotal_amount: { units: order.subtotal_amount },
        tax_amount: { units: order.tax_amount },
        total_amount: { units: order.total_amount },
      },
      payment_details: { price_descriptors: order.price_descriptors },
      referenced_orders: [order],
      invoice_items: order.single_product_orders.map(line => ({
        description: line.product.name,
        subtotal_amount: { units: dollars(cents(line.price) * line.quantity) },
        referenced_item: { single_product_order: { ...line, mpo: { id: order.id, short_id: order.short_id, created_at: order.created_at } } },
      })),
    };
  });
}

function invoiceIn(call: Call) {
  return found(
    invoicesOf(call).find(invoice => invoice.id === call.params['invoice']),
    'invoice',
  );
}
