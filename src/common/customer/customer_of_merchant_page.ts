import { type Provider } from '@angular/core';
import { PaymentService } from '../payments/payment_service';
import { PaymentWidgetService } from '../payments/payment_widget_service';
import { CustomerService } from './customer_service';
import { CustomerWidgetService } from './customer_widget_service';

/** For a page whose customer another frame holds, see `CustomerService`. */
export const CUSTOMER_OF_MERCHANT_PAGE: Provider[] = [
  { provide: CustomerService, useExisting: CustomerWidgetService },
  { provide: PaymentService, useExisting: PaymentWidgetService },
];
