import { Component, computed, inject, signal } from '@angular/core';
import { settings } from '../../../settings';
import { embedder } from '../../platform/runtime/embedder';
import { callRemote } from '../../platform/runtime/remote_calls';
import { hasCookies } from '../../platform/runtime/remote_shortcuts';
import { FormMessage } from '../forms/form_message';
import { LoadFailed } from '../loading/load_failed';
import { CustomerManager } from './customer_manager';

/**
 * Stands above every form that signs somebody in: `<ov-sign-in-obstacle />`. Where the browser refuses the session's cookie,
 * it says so before anything is typed; the password would be accepted, and the next call would come from a stranger. It also
 * says when the form only stands there because the server could not tell who is signed in.
 */
@Component({
  selector: 'ov-sign-in-obstacle',
  imports: [FormMessage, LoadFailed],
  template: `
    <ov-form-message [error]="obstacle()" />
    <ov-load-failed [of]="customer">We could not find out whether you are signed in.</ov-load-failed>
  `,
  styles: `
    :host {
      display: contents;
      text-align: center;
    }
  `,
})
export class SignInObstacle {
  protected readonly obstacle = signal('');

  private readonly customers = inject(CustomerManager);
  protected readonly customer = {
    state: computed(() => (this.customers.isUnknown || this.#isUnknownToPage() ? 'failed' : 'ready')),
    reload: () => {
      this.#isUnknownToPage.set(false);
      this.customers.refreshCustomer();
    },
  };
  /** The page around has told this frame that nobody is signed in, without knowing it. */
  readonly #isUnknownToPage = signal(false);

  constructor() {
    if (!embedder().isAlone) void callRemote('Customer_isUnknown').then(isUnknown => this.#isUnknownToPage.set(isUnknown));
    // Without an answer nobody knows, and the form says itself what fails.
    hasCookies().then(
      answer => answer?.has_cookies === false && this.#report(),
      () => undefined,
    );
  }

  #report(): void {
    this.obstacle.set(
      "Your browser won't keep you signed in here. Please allow cookies from other sites in its settings, or open this page in another browser.",
    );
    console.warn(
      `Nobody can sign in on ${window.location.origin} with this browser: it refuses the cookies of ${settings.apiHostProduction}. ` +
        'Pass "/api/" on to that server, as the README says under "Keep shoppers signed in".',
    );
  }
}
