import { inject, Injectable } from '@angular/core';
import { CustomerManager } from '../customer/customer_manager';
import { type StoredPaymentMethod } from '../../../web_platform/client/calls/payment_method_calls';
import { type TokenizedCard } from './gateways/payment_gateway';
import { type PaymentService } from './payment_service';

/** Stores and removes cards at the server; everybody else on the page hears of it. */
@Injectable({ providedIn: 'root' })
export class PaymentOwnerService implements PaymentService {
  private readonly customers = inject(CustomerManager);

  addCreditCard(card: TokenizedCard) {
    return this.customers.addPaymentMethod(card);
  }

  removeCreditCard(card: StoredPaymentMethod) {
    return this.customers.deletePaymentMethod(card);
  }

  setDefaultCard(card: StoredPaymentMethod) {
    return this.customers.setDefaultPaymentMethod(card);
  }
}
