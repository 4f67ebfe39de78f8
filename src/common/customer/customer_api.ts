import { type OneOf } from '../api/api_calls';
import { type SarvikApiService } from '../api/sarvik_api_service';
import { consumerAccounts, distributorUserAccounts, merchantUserAccounts } from './account_calls';
import { addressBook, customerOfStore } from '../../platform/client/calls/customer_calls';
import { giftCards } from '../../platform/client/calls/gift_card_calls';
import { consumerPaymentMethods, distributorPaymentMethods, merchantPaymentMethods } from '../../platform/client/calls/payment_method_calls';
import { type Id } from '../../platform/records/product_records';

export type Accounts = OneOf<ReturnType<typeof consumerAccounts | typeof merchantUserAccounts | typeof distributorUserAccounts>>;
export type PaymentMethods = OneOf<
  ReturnType<typeof consumerPaymentMethods<'data'> | typeof merchantPaymentMethods<'data'> | typeof distributorPaymentMethods<'data'>>
>;

/** The calls about the signed-in user. Accounts and payment methods come in three variants, by the kind of site and user. */
export class CustomerApi {
  constructor(private readonly api: SarvikApiService) {}

  get Customer(): Accounts {
    const { api } = this;
    if (!api.portfolioMode) return this.CustomerUser;
    return api.actorScope === 'distributor_user' ? distributorUserAccounts(api, api.owner) : merchantUserAccounts(api, api.owner);
  }

  /** Shoppers, whatever the kind of site. */
  get CustomerUser() {
    return consumerAccounts(this.api);
  }

  get PaymentMethods(): PaymentMethods {
    const { api } = this;
    if (!api.portfolioMode) return consumerPaymentMethods(api);
    return api.actorScope === 'distributor_user' ? distributorPaymentMethods(api) : merchantPaymentMethods(api);
  }

  get Addresses() {
    return addressBook(this.api);
  }

  get BillingAddresses() {
    return addressBook(this.api, 'billing_address');
  }

  getMerchantRelatedInfo(merchantId: Id | undefined, omitHistory?: boolean) {
    return customerOfStore(this.api).getMerchantRelatedInfo(merchantId, omitHistory);
  }

  redeemGiftCard(code: string, merchantId: Id | undefined) {
    return giftCards(this.api).redeem(code, merchantId);
  }

  deleteCustomer(merchantId: Id | undefined) {
    return customerOfStore(this.api).deleteCustomer(merchantId);
  }

  /** See `SarvikApiService.askEarly`. */
  askEarly(ask: (api: this) => unknown): void {
    this.api.askEarly(() => ask(this));
  }

  /** See `SarvikApiService.knownUserId`. */
  set knownUserId(id: SarvikApiService['knownUserId']) {
    this.api.knownUserId = id;
  }
}

/** Some kinds of accounts lack some operations. Like every refusal, the reason is a text that may be shown. */
export function offered<Operation>(operation: Operation | undefined): Operation {
  if (!operation) throw 'This is not available for your account.';
  return operation;
}
