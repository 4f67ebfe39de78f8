import { computed, inject, Injectable, linkedSignal, type Signal } from '@angular/core';
import { type Id } from '../../platform/records/product_records';
import { sameId } from '../../platform/records/same_id';
import { CustomerManager } from './customer_manager';
import { lastUser } from './signed_in_tabs';

/** Who is signed in, for what changes with the person and not with each change of the record. */
@Injectable({ providedIn: 'root' })
export class SignedInUser {
  private readonly customers = inject(CustomerManager);

  /** False until somebody has told who is signed in, or that nobody is. */
  readonly isKnown = computed(() => this.customers.customer.isReady);

  /** Undefined while nobody is. */
  readonly id = computed(() => (this.customers.customer.isLoggedIn ? this.customers.customer.id : undefined));

  /** Another number for whoever comes after a customer. Who only signs in is still the same: what he has typed and chosen is his. */
  readonly visitor = numbered(this.id);
  private seen?: Id | undefined;
  /** As `visitor`, for what somebody may go on with whose session has run out: he hasn't signed out. */
  readonly person = numbered(() => (this.seen = this.id() ?? (sameId(this.seen, lastUser()) ? this.seen : undefined)));
}

function numbered(source: () => Id | undefined): Signal<number> {
  return linkedSignal<Id | undefined, number>({
    source,
    computation: (id, before) => (before?.value ?? 0) + Number(before?.source !== undefined && !sameId(before.source, id)),
  }).asReadonly();
}
