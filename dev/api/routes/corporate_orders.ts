/** One gift for many people: an order and its recipients. */
import { found, Refusal, type Call, type Routes } from '../call.ts';
import { list, number, record, textFields, type Fields } from '../fields.ts';
import { itemRecord, priceCart, readCart } from '../shop/cart.ts';
import { dollars } from '../shop/money.ts';
import { optionRecord } from '../shop/product_record.ts';
import { type Kept } from '../shop/shop.ts';
import { signedIn } from './sign_in.ts';

const ORDERS = 'merchants/:merchant/corporate_orders';

export const corporateOrderRoutes: Routes = {
  [`GET ${ORDERS}/get_or_create`]: draft,
  [`GET ${ORDERS}/corporate_order`]: draft,
  [`GET ${ORDERS}/:order`]: orderIn,
  [`POST ${ORDERS}/:order/update_products`]: call => {
    const content = call.fields['cart_content'];
    return Object.assign(orderIn(call), { single_product_orders: linesOf(call, record(content)['products'] ?? content) });
  },
  [`POST ${ORDERS}/:order/place_order`]: call => {
    const order = orderIn(call);
    if ('cart_content' in call.fields) order['single_product_orders'] = linesOf(call, call.fields['cart_content']);
    if (list(order['single_product_orders']).length === 0) throw new Refusal('invalidTransaction', 'Please choose a product first.');
    if (recipientsOf(order).length === 0) throw new Refusal('invalidTransaction', 'Please add a recipient first.');
    return Object.assign(order, { state: 'pending' });
  },
  /** The plain client sends the whole list here, the elements one recipient. */
  [`POST ${ORDERS}/:order/recipients`]: call => ('recipients' in call.fields ? addRecipients(call) : addRecipient(call, call.fields)),
  [`POST ${ORDERS}/:order/recipients/upload_from_file`]: addRecipients,
  [`POST ${ORDERS}/:order/recipients/:recipient`]: updateRecipient,
  [`POST ${ORDERS}/:order/recipient/:recipient`]: updateRecipient,
  [`DELETE ${ORDERS}/:order/recipients/:recipient`]: call => {
    const recipients = recipientsOf(orderIn(call));
    recipients.splice(recipients.indexOf(recipientIn(call)), 1);
    return true;
  },
};

function draft(call: Call): Kept {
  const customer = signedIn(call);
  const merchant = call.params['merchant'];
  const existing = call.shop.corporateOrders.find(
    order => order['customer_id'] === customer.id && order['merchant_id'] === merchant && order['state'] === 'draft',
  );
  if (existing) return existing;
  const order = {
    id: call.shop.nextId(),
    customer_id: customer.id,
    merchant_id: merchant,
    state: 'draft',
    single_product_orders: [],
    recipients: [],
  };
  call.shop.corporateOrders.push(order);
  return order;
}

function orderIn(call: Call): Kept {
  const { id } = signedIn(call);
  return found(
    call.shop.corporateOrders.find(order => order.id === number(call.params['order']) && order['customer_id'] === id),
    'order',
  );
}

function linesOf({ shop }: Call, products: unknown) {
  return priceCart(shop, readCart(products)).map(line => ({
    ...itemRecord(shop, line),
    option: optionRecord(shop, line.offer),
    price: dollars(line.price),
  }));
}

function recipientsOf(order: Kept): Kept[] {
  return order['recipients'] as Kept[];
}

function recipientIn(call: Call): Kept {
  return found(
    recipientsOf(orderIn(call)).find(recipient => recipient.id === number(call.params['recipient'])),
    'recipient',
  );
}

function readRecipient(fields: Fields) {
  // An uploaded row holds the address as one text.
  const address = typeof fields['address'] === 'string' ? { street_address: fields['address'] } : record(fields['address']);
  const details = textFields(fields, ['name', 'email', 'phone_number', 'gift_note']);
  return 'address' in fields ? { ...details, address: textFields(address, ['street_address', 'city', 'state', 'zipcode', 'apt']) } : details;
}

function addRecipient(call: Call, fields: Fields): Kept {
  const recipient = { ...readRecipient(fields), id: call.shop.nextId() };
  recipientsOf(orderIn(call)).push(recipient);
  return recipient;
}

/** A file's recipients take the place of all others. */
function addRecipients(call: Call): Kept {
  recipientsOf(orderIn(call)).length = 0;
  for (const row of list(call.fields['recipients'])) addRecipient(call, record(row));
  return orderIn(call);
}

function updateRecipient(call: Call): Kept {
  return Object.assign(recipientIn(call), readRecipient(call.fields));
}
