import { computed, inject, type Signal } from '@angular/core';
import { CustomerManager } from './customer_manager';
import { type CustomerModel } from './customer_model';

/** The page's customer, whose record is changed in place: each announcement counts as a new one. */
export function followedCustomer(): Signal<CustomerModel> {
  const customers = inject(CustomerManager);
  return computed(() => customers.customer, { equal: () => false });
}
