import { Component, computed, inject, signal } from '@angular/core';
import { embedder } from '../../platform/runtime/embedder';
import { callRemote } from '../../platform/runtime/remote_calls';
import { LoadFailed } from '../loading/load_failed';
import { CustomerManager } from './customer_manager';

/** Stands where strangers are asked to sign in, or find nothing of theirs: says when the server could not tell who this is. */
@Component({
  selector: 'ov-customer-unknown',
  imports: [LoadFailed],
  template: '<ov-load-failed [of]="customer">We could not find out whether you are signed in.</ov-load-failed>',
  styles: ':host { display: contents; }',
})
export class CustomerUnknown {
  private readonly customers = inject(CustomerManager);
  /** The page around has told this frame that nobody is signed in, without knowing it. */
  readonly #isUnknownToPage = signal(false);

  protected readonly customer = {
    state: computed(() => (this.customers.isUnknown || (this.#isUnknownToPage() && !this.customers.loggedIn) ? 'failed' : 'ready')),
    reload: () => {
      this.#isUnknownToPage.set(false);
      this.customers.refreshCustomer();
    },
  };

  constructor() {
    if (!embedder().isAlone) void callRemote('Customer_isUnknown').then(isUnknown => this.#isUnknownToPage.set(isUnknown));
  }
}
