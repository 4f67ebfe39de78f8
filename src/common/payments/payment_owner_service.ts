import { inject, Injectable } from '@angular/core';
import { CustomerManager } from '../customer/customer_manager';
import { type StoredPaymentMethod } from '../../platform/client/calls/payment_method_calls';
import { ANALYTICS_DISPATCHER } from '../services/page_services';
import { type TokenizedCard } from './gateways/payment_gateway';
import { type PaymentService } from './payment_service';

/** Stores and removes cards at the server; everybody else on the page hears of it. */
@Injectable({ providedIn: 'root' })
export class PaymentOwnerService implements PaymentService {
  private readonly analytics = inject(ANALYTICS_DISPATCHER);
  private readonly customers = inject(CustomerManager);

  addCreditCard(card: TokenizedCard) {
    return this.customers.addPaymentMethod(card);
  }

  removeCreditCard(card: StoredPaymentMethod) {
    return this.counted('removeCreditCard', this.customers.deletePaymentMethod(card));
  }

  setDefaultCard(card: StoredPaymentMethod) {
    return this.counted('setDefaultCard', this.customers.setDefaultPaymentMethod(card));
  }

  private async counted<Answer>(change: string, request: PromiseLike<Answer>): Promise<Answer> {
    const answer = await request;
    this.analytics.trackEvent('Customer', change, String(this.customers.customer.id ?? ''));
    return answer;
  }
}
