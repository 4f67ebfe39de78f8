/* eslint-disable @typescript-eslint/no-empty-object-type, @typescript-eslint/no-unsafe-declaration-merging -- the constructor adds the single calls */
import { type ElementsConfigManager } from '../../../../web_platform/configuration/elements_config_manager';
import { type EntityReference } from '../../../../web_platform/configuration/global_config';
import { consumerAccounts, distributorUserAccounts, merchantUserAccounts } from './accounts';
import { type OneOf, type ServerRecord } from './api_calls';
import { apiPath, type Id } from './api_path';
import { ApiTransport } from './api_transport';
import { forms, merchants, products } from './catalog';
import { addressBook, corporateOrders, giftCards, invoices, orderHistory, payments, transactions } from './orders';
import { consumerPaymentMethods, distributorPaymentMethods, merchantPaymentMethods } from './payment_methods';
import { type SarvikHttpClient } from './sarvik_http_client';
import { singleCalls } from './single_calls';

export type Accounts = OneOf<ReturnType<typeof consumerAccounts | typeof merchantUserAccounts | typeof distributorUserAccounts>>;
export type PaymentMethods = OneOf<ReturnType<typeof consumerPaymentMethods | typeof merchantPaymentMethods | typeof distributorPaymentMethods>>;

export interface SarvikApiService extends ReturnType<typeof singleCalls> {}

/** The catalogue of calls that elements make, in families; the single calls stand on the service itself. */
export class SarvikApiService extends ApiTransport {
  readonly corporateOrders = corporateOrders(this);

  constructor(configManager: ElementsConfigManager, http?: SarvikHttpClient) {
    super(configManager, http);
    Object.assign(this, singleCalls(this));
  }

  private get owner(): EntityReference {
    return this.configManager.actualEntity ?? { id: undefined, type: 'merchant' };
  }

  // Accounts and payment methods come in three variants, by the kind of site and user.

  get Customer(): Accounts {
    return this.byUserType<Accounts>(
      () => this.CustomerUser,
      () => this.MerchantUser,
      () => this.DistributorUser,
    );
  }

  get CustomerUser() {
    return consumerAccounts(this);
  }

  get MerchantUser() {
    return merchantUserAccounts(this, this.owner);
  }

  get DistributorUser() {
    return distributorUserAccounts(this, this.owner);
  }

  get PaymentMethods(): PaymentMethods {
    return this.byUserType<PaymentMethods>(
      () => this.CustomerPaymentMethods,
      () => this.MerchantPaymentMethods,
      () => this.DistributorPaymentMethods,
    );
  }

  get CustomerPaymentMethods() {
    return consumerPaymentMethods(this);
  }

  get MerchantPaymentMethods() {
    return merchantPaymentMethods(this);
  }

  get DistributorPaymentMethods() {
    return distributorPaymentMethods(this);
  }

  private byUserType<Variants>(consumer: () => Variants, merchantUser: () => Variants, distributorUser: () => Variants): Variants {
    if (!this.portfolioMode) return consumer();
    return this.actorScope === 'distributor_user' ? distributorUser() : merchantUser();
  }

  get Addresses() {
    return addressBook(this);
  }

  get transactions() {
    return transactions(this);
  }

  get payments() {
    return payments(this);
  }

  get GiftCards() {
    return giftCards(this);
  }

  get invoices() {
    return invoices(this);
  }

  get orderHistory() {
    return orderHistory(this);
  }

  get forms() {
    return forms(this);
  }

  get products() {
    return products(this);
  }

  get merchants() {
    return merchants(this);
  }

  get cartSync() {
    return { get: (id: Id) => this.getJSON<{ cart: ServerRecord }>(apiPath`cart/customer/${id}`) };
  }
}
