import { computed, inject, Injectable } from '@angular/core';
import { CustomerManager } from './customer_manager';

/** Who is signed in, for what changes with the person and not with each change of the record. */
@Injectable({ providedIn: 'root' })
export class SignedInUser {
  private readonly customers = inject(CustomerManager);

  /** False until somebody has told who is signed in, or that nobody is. */
  readonly isKnown = computed(() => this.customers.customer.isReady);

  /** Undefined while nobody is. */
  readonly id = computed(() => (this.customers.customer.isLoggedIn ? this.customers.customer.id : undefined));
}
