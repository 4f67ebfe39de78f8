import { computed, inject, Injectable } from '@angular/core';
import { followsOuterPage } from '../application/publish_managers';
import { CustomerManager } from './customer_manager';
import { CustomerModel } from './customer_model';
import { RemoteCustomerStore } from './remote_customer_store';

/** Who is signed in, for elements that also stand in widget pages: there the page around them knows the customer. */
@Injectable({ providedIn: 'root' })
export class SignedInUser {
  private readonly customers = inject(CustomerManager);
  private readonly remote = followsOuterPage() ? inject(RemoteCustomerStore) : undefined;

  /** False until somebody has told who is signed in, or that nobody is. */
  readonly isKnown = computed(() => (this.remote ? this.remote.getCustomer() !== undefined : this.customers.customer.isReady));

  /** Undefined while nobody is. */
  readonly id = computed(() => {
    const customer = this.remote ? new CustomerModel(this.remote.getCustomer()) : this.customers.customer;
    return customer.isLoggedIn ? customer.id : undefined;
  });
}
