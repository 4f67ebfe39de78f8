import { Component, signal } from '@angular/core';
import { settings } from '../../../settings';
import { hasCookies } from '../../platform/runtime/remote_shortcuts';
import { callRemote } from '../../platform/runtime/remote_calls';
import { NOT_HERE } from '../../platform/runtime/sign_in_guard';
import { FormMessage } from '../forms/form_message';
import { CustomerUnknown } from './customer_unknown';

/**
 * Stands above every form that signs somebody in: `<ov-sign-in-obstacle />`. On a site that nobody knows, and where the browser
 * refuses the session's cookie, it says so before anything is typed. A password would be accepted there, and the next call would
 * come from a stranger. It also says when the form only stands there because the server could not tell who is signed in.
 */
@Component({
  selector: 'ov-sign-in-obstacle',
  imports: [CustomerUnknown, FormMessage],
  template: `
    <ov-form-message [error]="obstacle()" />
    <ov-customer-unknown />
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

  constructor() {
    // Without an answer nobody knows, and the form says itself what fails.
    callRemote('SDK_canSignIn')
      .then(async canSignIn => {
        if (!canSignIn) this.obstacle.set(NOT_HERE);
        else if ((await hasCookies())?.has_cookies === false) this.#reportCookies();
      })
      .catch(() => undefined);
  }

  #reportCookies(): void {
    this.obstacle.set(
      "Your browser won't keep you signed in here. Please allow cookies from other sites in its settings, or open this page in another browser.",
    );
    console.warn(
      `Nobody can sign in on ${window.location.origin} with this browser: it refuses the cookies of ${settings.apiHostProduction}. ` +
        'Pass "/api/" on to that server, as the README says under "Keep shoppers signed in".',
    );
  }
}
