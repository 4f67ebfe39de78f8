/**
 * A session runs out while the page still greets its customer. One answer for all:
 *
 * 1. The server refuses a call that takes a signed-in customer. A server that fails (500) or doesn't answer signs nobody out.
 * 2. One question tells who is signed in, however many calls were refused.
 * 3. Nobody is: the sign-in opens over the page, which stays as it is, with its cart and all that was typed and chosen.
 * 4. The same customer is back: the page goes on. Refused reads are sent again by `SarvikApiService`. Whoever changes
 *    something says here that it may be sent again; until then it waits for the shopper:
 *
 *        await inject(Session).keep(() => this.accounts.updateDetails(changes));
 *
 *    Or, where sending again takes more than that, as for an order:
 *
 *        catch (failure) { if (await session.isRenewedAfter(failure)) … }
 *
 *    The shopper closes the sign-in, or somebody else signs in: the calls stay refused, and the page follows its new customer.
 */
import { sameId } from '../../platform/records/same_id';
import { Refusal } from '../api/refusal';
import { type CustomerApi } from './customer_api';
import { type CustomerManager } from './customer_manager';
import { CustomerModel } from './customer_model';

/** Shows the sign-in until `isBack` is resolved or the shopper closes it. */
export type ShowSignIn = (isBack: Promise<void>) => Promise<void>;

export class Session {
  /** Set by whoever draws the page's screens. */
  showSignIn?: ShowSignIn;
  #renewal?: Promise<boolean>;
  /** Set while the sign-in is open. */
  #goOn?: () => void;

  constructor(
    private readonly customers: Pick<CustomerManager, 'customer' | 'refreshCustomer' | 'afterSessionEnd'>,
    private readonly api: CustomerApi,
  ) {
    api.whenRefused = () => this.#renew();
  }

  async keep<Answer>(send: () => PromiseLike<Answer>): Promise<Answer> {
    try {
      return await send();
    } catch (failure) {
      if (await this.isRenewedAfter(failure)) return send();
      throw failure;
    }
  }

  /** Whether the same customer has signed in again, so that what was refused may be sent once more. */
  async isRenewedAfter(failure: unknown): Promise<boolean> {
    // What the sign-in itself is refused stands there.
    if (this.#goOn) return false;
    if (new Refusal(failure).isForWantOfSession) return this.#renew();
    // Most calls fail with the server's text; the one that was refused for the session has begun to renew it.
    return typeof failure === 'string' && (this.#renewal ?? false);
  }

  /** Set while the sign-in is open; whether the same customer has come back. */
  get renewal(): Promise<boolean> | undefined {
    return this.#renewal;
  }

  /** True for the customer that the page waits for: nothing has changed but the session. */
  resume(customer: CustomerModel): boolean {
    if (!this.#goOn || !sameId(customer.id, this.customers.customer.id)) return false;
    this.#goOn();
    return true;
  }

  #renew(): Promise<boolean> {
    return (this.#renewal ??= this.#askForSignIn().finally(() => (this.#renewal = undefined)));
  }

  async #askForSignIn(): Promise<boolean> {
    const { customer } = this.customers;
    if (!customer.isLoggedIn || !(await this.#hasEnded(customer))) return false;
    let isBack = false;
    const signedIn = new Promise<void>(resolve => {
      this.#goOn = () => {
        isBack = true;
        resolve();
      };
    });
    try {
      await this.showSignIn?.(signedIn);
    } finally {
      this.#goOn = undefined;
    }
    if (!isBack && customer === this.customers.customer) this.customers.afterSessionEnd();
    return isBack;
  }

  async #hasEnded(customer: CustomerModel): Promise<boolean> {
    try {
      const user = new CustomerModel(await this.api.Customer.getCurrentUser());
      // Somebody else has signed in, in another tab.
      if (user.isLoggedIn && !sameId(user.id, customer.id)) this.customers.refreshCustomer();
      return false;
    } catch (failure) {
      return new Refusal(failure).meansNobody;
    }
  }
}
