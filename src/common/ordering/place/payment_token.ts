import { type OrderChoices } from '../choose/order_choices';

/** The token by which the server knows the chosen payment. A wallet has no token, only what it has just agreed to. */
export function paymentToken({ credit_card }: OrderChoices): string | undefined {
  return credit_card && 'isPaymentMethod' in credit_card ? credit_card.identifier : credit_card?.token;
}
