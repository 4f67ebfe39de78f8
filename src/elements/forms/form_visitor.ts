import { computed, inject } from '@angular/core';
import { loaded } from '../../common/loading/loaded';
import { CustomerApi } from '../../common/customer/customer_api';
import { CustomerModel } from '../../common/customer/customer_model';
import { SignedInUser } from '../../common/customer/signed_in_user';

/**
 * Whether the shopper is signed in. The page's customer manager knows, or the page around a widget page; until they
 * have told, and where nobody tells, the server's own answer counts.
 */
export class FormVisitor {
  private readonly user = inject(SignedInUser);
  private readonly accounts = inject(CustomerApi).Customer;
  private readonly answer = loaded({ for: () => 'current user', ask: () => this.accounts.getCurrentUser() });

  /** Undefined until it is known. */
  readonly isSignedIn = computed(() => {
    if (this.user.isKnown()) return this.user.id() !== undefined;
    return this.answer.state() === 'loading' ? undefined : new CustomerModel(this.answer.value()).isLoggedIn;
  });
}
