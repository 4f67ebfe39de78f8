import { inject, Injectable } from '@angular/core';
import { type PaymentMethod } from '../../platform/records/payment_method';
import { type StoredPaymentMethod } from '../../platform/client/calls/payment_method_calls';
import { type TokenizedCard } from './gateways/payment_gateway';
import { PaymentOwnerService } from './payment_owner_service';

/**
 * The customer's saved ways to pay, for screens that may stand in the framed cart, the framed account, the phone app or on a
 * merchant's page. Two do it, see `CustomerService`. Each call answers with all of them, and fails with a text that may be shown.
 *
 * `<ov-new-payment-method-selector>` is the form that adds one, in all of these places. The gateway's fields in it trade what
 * is typed for a token; nothing else leaves the window.
 */
@Injectable({ providedIn: 'root', useFactory: () => inject(PaymentOwnerService) })
export abstract class PaymentService {
  abstract addCreditCard(card: TokenizedCard): PromiseLike<PaymentMethod[]>;
  abstract removeCreditCard(card: StoredPaymentMethod): PromiseLike<PaymentMethod[]>;
  abstract setDefaultCard(card: StoredPaymentMethod): PromiseLike<PaymentMethod[]>;
}
