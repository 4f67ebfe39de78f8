import { inject, Injectable, signal } from '@angular/core';
import { type PaymentMethod } from '../../../web_platform/records/payment_method';
import { isMainWindow } from '../../../web_platform/runtime/browser_checks';
import { callRemote, notifyRemote, serveRemote } from '../../../web_platform/runtime/remote_calls';
import { ElementsConfigManager } from '../../../web_platform/configuration/elements_config_manager';
import { forgetUser } from './acting_as';
import { type AddressRecord } from './address_model';
import { type CustomerRecord } from './customer_records';
import { toPaymentMethods } from './payment_methods';
import { doesPathRequireReload, doesSignInRequireReload } from './reload_rule';

/** As the page modules sent it: an empty record at first, null after a sign-out. */
export type RemoteCustomer = (Omit<CustomerRecord, 'creditCards'> & { creditCards?: PaymentMethod[] }) | null | undefined;

/**
 * The customer that the page modules hold, in this window or another one. For elements that also stand in widget
 * pages, where the page's own customer manager does not run.
 */
@Injectable({ providedIn: 'root' })
export class RemoteCustomerStore {
  private readonly configManager = inject(ElementsConfigManager);
  readonly #customer = signal<RemoteCustomer>(undefined);
  readonly #callbacks = new Set<{ call: (customer: RemoteCustomer) => void }>();
  #hasHeardOfChange = false;

  constructor() {
    serveRemote('Customer_CustomerChanged', customer => {
      this.#hasHeardOfChange = true;
      this.#set(customer as RemoteCustomer);
    });
    callRemote('Customer_getCustomer').then(
      customer => {
        if (!this.#hasHeardOfChange) this.#set(customer as RemoteCustomer);
      },
      () => undefined, // nobody serves the customer here; a change message may still come
    );
  }

  getCustomer(): RemoteCustomer {
    return this.#customer();
  }

  /** Returns the function that ends the registration. */
  onChange(callback: (customer: RemoteCustomer) => void): () => void {
    const registration = { call: callback };
    this.#callbacks.add(registration);
    if (hasFields(this.#customer())) callback(this.#customer());
    return () => void this.#callbacks.delete(registration);
  }

  updateCustomer(customer: RemoteCustomer): void {
    notifyRemote('Customer_CustomerChanged', toPlainData(customer), isMainWindow());
    this.#hasHeardOfChange = true;
    this.#set(customer);
  }

  afterCustomerSignIn(customer: RemoteCustomer): void {
    if (doesSignInRequireReload(false)) window.location.reload();
    else this.updateCustomer(customer);
  }

  afterCustomerSignOut(): void {
    forgetUser();
    if (doesPathRequireReload()) window.location.reload();
    else this.updateCustomer({});
  }

  // ---- Changes that the page modules make, with their answer

  addDeliveryAddress(address: AddressRecord, params?: unknown): Promise<unknown> {
    return dispatch('addDeliveryAddress', { address, params });
  }

  changeDeliveryAddress(address: AddressRecord, params?: unknown): Promise<unknown> {
    return dispatch('changeDeliveryAddress', { address, params });
  }

  addBillingAddress(address: AddressRecord, params?: unknown): Promise<unknown> {
    return dispatch('addBillingAddress', { address, params });
  }

  changeBillingAddress(address: AddressRecord, params?: unknown): Promise<unknown> {
    return dispatch('changeBillingAddress', { address, params });
  }

  addCreditCard({ paymentGateway, paymentMethodNonce }: { paymentGateway: string; paymentMethodNonce: string }): Promise<unknown> {
    return dispatch('addCreditCard', {
      nonce: {
        payment_gateway: paymentGateway,
        payment_method_nonce: paymentMethodNonce,
        make_default_payment_method: true,
        payment_receiver: this.configManager.actualEntityStr,
      },
    });
  }

  #set(customer: RemoteCustomer): void {
    this.#customer.set(hasFields(customer) ? { ...customer, creditCards: toPaymentMethods(customer.creditCards) } : customer);
    for (const { call } of [...this.#callbacks]) call(this.#customer());
  }
}

function dispatch(action_name: string, action_params: unknown): Promise<unknown> {
  return callRemote('Customer_dispatchAction', { action_name, action_params });
}

function hasFields(customer: RemoteCustomer): customer is NonNullable<RemoteCustomer> {
  return !!customer && Object.keys(customer).length > 0;
}

/** A model loses its derived values on the way to another window, unless it writes them down. */
function toPlainData(customer: RemoteCustomer): unknown {
  return customer && JSON.parse(JSON.stringify(customer));
}
