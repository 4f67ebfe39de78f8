import { Refusal } from '../call.ts';
import { type Card, type Customer } from '../data/customers.ts';
import { text, type Fields } from '../fields.ts';
import { type Shop } from './shop.ts';

/** A stored method as the payments calls send it. */
export function paymentMethodRecord(card: Card, isNew = false) {
  const { token, payment_gateway, ...info } = card;
  return {
    id: token,
    created_at: '2026-01-15T12:00:00Z',
    updated_at: '2026-01-15T12:00:00Z',
    payment_method_token: token,
    payment_method_nonce: null,
    is_new_payment_method: isNew,
    payment_gateway,
    verification_data: payment_gateway === 'adyen' ? { verification_status: 'verified' } : {},
    info: { ...info, image_url: `{api}/pictures/cards/${encodeURIComponent(card.card_type)}.svg`, meta_data: {} },
  };
}

/** Stores what a one-time nonce stands for. Its name tells the sandbox which card to make: "fake-valid-mastercard-4444". */
export function addCard(shop: Shop, customer: Customer, fields: Fields): Card {
  const nonce = text(fields['nonce'] ?? fields['payment_method_nonce']);
  if (!nonce) throw new Refusal('missingParameter', 'Please enter a card.');
  refuseDeclined(nonce);
  const card: Card = {
    token: `card_${shop.nextId()}`,
    bin: '411111',
    card_type: /master/i.test(nonce) ? 'MasterCard' : /amex/i.test(nonce) ? 'American Express' : 'Visa',
    cardholder_name: customer.name,
    expiration_month: 12,
    expiration_year: '2030',
    last_4: /(\d{4})\D*$/.exec(nonce)?.[1] ?? '1111',
    default: customer.cards.length === 0,
    payment_gateway: text(fields['payment_gateway']) || 'braintree',
  };
  customer.cards.push(card);
  return card;
}

export function refuseDeclined(tokenOrNonce: string): void {
  if (/declined/i.test(tokenOrNonce)) throw new Refusal('braintreeError', 'Your card was declined. Please try another one.');
}

/** The default passes on to the card that is left first. */
export function removeCard(customer: Customer, token: string): void {
  const removed = customer.cards.find(card => card.token === token);
  if (!removed) throw new Refusal('braintreeNotFoundError', 'We could not find this card.');
  customer.cards.splice(customer.cards.indexOf(removed), 1);
  if (removed.default && customer.cards[0]) customer.cards[0].default = true;
}
