import { oncePerRequest, Refusal, type Call, type Routes } from '../call.ts';
import { flag, list, number, record, text, type Fields } from '../fields.ts';
import { customerUser, cardRecord } from '../shop/customer_record.ts';
import { cents, dollars, type Cents } from '../shop/money.ts';
import { addCard, canCharge, paymentMethodRecord, refuseDeclined, removeCard, verifyOwner, waitForBank } from '../shop/payment_methods.ts';
import { money } from '../shop/totals.ts';
import { type Card, type Customer } from '../data/customers.ts';
import { EVENTS } from '../data/events.ts';
import { GIFT_CARDS } from '../data/gift_cards.ts';
import { accountHolder } from './business_users.ts';
import { signedIn } from './sign_in.ts';

const storedMethods = (call: Call, added?: Card) =>
  accountHolder(call)
    .cards.filter(card => canCharge(text(call.fields['payment_receiver']), card))
    .map(card => paymentMethodRecord(card, card === added));
const storeMethod = async (call: Call) => {
  await waitForBank(call.fields);
  return storedMethods(call, addCard(call.shop, accountHolder(call), call.fields));
};
const removeMethod = (call: Call) => {
  removeCard(accountHolder(call), text(call.fields['payment_method_id']));
  return storedMethods(call);
};
const verifyAccount = (call: Call) => verifyOwner(accountHolder(call), call.fields);
const sessionParams = () => ({
  stripe_publishable_key: 'pk_test_sandbox',
  adyen_session_params: { environment: 'test', client_key: 'test_sandbox' },
});

export const paymentRoutes: Routes = {
  'POST users/customer/credit_card': call => {
    const customer = signedIn(call);
    const card = addCard(call.shop, customer, call.fields);
    return { customer_user: customerUser(customer), new_card: cardRecord(card) };
  },
  'POST users/customer/update_credit_card': call => {
    const customer = signedIn(call);
    const token = text(call.fields['card_token']);
    if (!customer.cards.some(card => card.token === token)) throw new Refusal('braintreeNotFoundError', 'We could not find this card.');
    if (flag(call.fields['is_default'])) for (const card of customer.cards) card.default = card.token === token;
    return { customer_user: customerUser(customer) };
  },
  'DELETE users/customer/credit_card/:token': call => {
    removeCard(signedIn(call), call.params['token']!);
    return { customer_user: customerUser(signedIn(call)) };
  },

  'GET payments/customers/payment_methods': call => storedMethods(call),
  'POST payments/customers/payment_methods': storeMethod,
  'DELETE payments/customers/payment_methods': removeMethod,
  'GET payments/merchants/payment_methods': call => storedMethods(call),
  'POST payments/merchants/payment_methods': storeMethod,
  'GET payments/distributors/payment_methods': call => storedMethods(call),
  'GET payments/customers/payment_methods/session_params': sessionParams,
  'GET payments/merchants/payment_methods/session_params': sessionParams,
  'POST payments/customers/payment_method_verification/owner_verification': verifyAccount,
  'POST payments/merchants/payment_method_verification/owner_verification': verifyAccount,

  'GET payments/customers/orders/preview': ({ fields, shop }) => {
    for (const item of list(fields['order_items'])) refuseMissingTickets(shop, record(item));
    return { payment_details: paymentDetails(fields) };
  },
  /** Tickets and gift cards, paid without a cart. */
  'POST payments/customers/orders': oncePerRequest(call => {
    const { fields, shop } = call;
    const customer = signedIn(call);
    const method = text(fields['payment_method_id']);
    if (!method) throw new Refusal('missingParameter', 'Please choose a payment method.');
    refuseDeclined(method);
    const receiver = text(fields['payment_receiver']);
    const items = list(fields['order_items']).map(record);
    for (const item of items) refuseMissingTickets(shop, item);
    const id = shop.nextId();
    const card = customer.cards.find(({ token }) => token === method);
    const order = {
      id,
      customer_id: customer.id,
      created_at: new Date().toISOString(),
      receiver: { node_id: Number(receiver.split('_')[0]), node_type: receiver.split('_')[1] },
      order_items: items.map(item => ({ ...item, number_of_units: number(item['item_quantity'], 1), description: titleOf(item) })),
      item_references: items.map(item => `${text(item['item_type'])}_${text(item['item_id'])}`),
      payment_method: card && paymentMethodRecord(card),
      payment_details: paymentDetails(fields),
    };
    shop.directOrders.unshift(order);
    for (const item of items) if (text(item['item_type']) === 'gift_card') mailGiftCard(shop, customer, item);
    return { ...order, order };
  }),
  'GET payments/customers/orders/sent': call => {
    const customer = signedIn(call);
    const reference = text(call.fields['item_reference']);
    return call.shop.directOrders.filter(
      order => order['customer_id'] === customer.id && (!reference || (order['item_references'] as string[]).includes(reference)),
    );
  },
};

function paymentDetails(fields: Fields) {
  const rows = list(fields['order_items'])
    .map(record)
    .map(item => ({ title: titleOf(item), amount: priceOf(item) * Math.max(number(item['item_quantity'], 1), 1) }));
  const total = rows.reduce((sum, row) => sum + row.amount, 0);
  return {
    price_descriptors: [
      ...rows.map(({ title, amount }) => ({ key: 'subtotal_amount', title, value: money(amount) })),
      { key: 'total_amount', title: 'Total', value: money(total) },
    ],
    total_amount: { units: dollars(total), currency: 'USD' },
  };
}

function mailGiftCard(shop: Call['shop'], buyer: Customer, item: Fields): void {
  const { to, email } = record(item['item_metadata']);
  const credit = GIFT_CARDS.find(({ id }) => String(id) === text(item['item_id']))?.credit;
  shop.sendGiftCard(text(email) || buyer.email, text(to) || buyer.name, credit ? cents(credit) : priceOf(item));
}

function titleOf(item: Fields): string {
  return text(item['item_type']) === 'event_ticket' ? (EVENTS.find(event => String(event.id) === text(item['item_id']))?.title ?? 'Ticket') : 'eGift card';
}

function refuseMissingTickets(shop: Call['shop'], item: Fields): void {
  const event = EVENTS.find(({ id }) => text(item['item_type']) === 'event_ticket' && String(id) === text(item['item_id']));
  if (!event?.event_tickets_config) return;
  if (Math.min(...[event.end_time, event.sale_end_date].filter(Boolean).map(Date.parse)) <= Date.now())
    throw new Refusal('invalidTransaction', 'Tickets for this event are no longer sold.');
  const left = event.event_tickets_config.available_tickets - event.tickets_count - shop.ticketsSold(event.id);
  if (left <= 0) throw new Refusal('invalidTransaction', 'This event is sold out.');
  if (number(item['item_quantity'], 1) > left) throw new Refusal('invalidTransaction', `There are only ${left} tickets left.`);
}

/** A shopper may choose the amount of some gift cards; every other price is ours. */
function priceOf(item: Fields): Cents {
  const id = text(item['item_id']);
  if (text(item['item_type']) === 'event_ticket') {
    const tickets = EVENTS.find(event => String(event.id) === id)?.event_tickets_config;
    if (!tickets) throw new Refusal('mongoDocumentNotFoundError', 'We could not find this event.');
    return cents(tickets.ticket_price);
  }
  const card = GIFT_CARDS.find(entry => String(entry.id) === id);
  if (!card) throw new Refusal('mongoDocumentNotFoundError', 'We could not find this gift card.');
  if (card.price !== null) return cents(card.price);
  const chosen = number(item['item_price']);
  if (chosen < card.min_price || chosen > card.max_price)
    throw new Refusal('invalidParameter', `Please choose between $${card.min_price} and $${card.max_price}.`);
  return cents(chosen);
}
