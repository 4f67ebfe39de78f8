import { settings } from '../../../settings';
import type { ApiResponse } from './api_response';
import { apiPath } from './api_path';
import { businessAccounts } from './calls/business_user_calls';
import { chats } from './calls/chat_calls';
import { addressBook, customerAccounts, customerOfStore, type SignedInCustomer } from './calls/customer_calls';
import { merchants } from './calls/merchant_calls';
import { consumerPaymentMethods, updateCreditCard } from './calls/payment_method_calls';
import { envelopeCalls } from './server_calls';
import { dataOf, given, type JSONRequests } from './json_requests';
import type { Address, CreditCard, CreditCardToken, Maybe } from './records';
import type { PendingRequest } from './transport';
import type { Id } from '../records/product_records';

interface StoreMessage {
  /** The message is still to be read. */
  active?: boolean;
  [field: string]: unknown;
}

/**
 * The shopper's account. Signing in makes the server set its cookie for the API host; later calls carry it.
 * Nothing is kept here.
 */
export function customerCalls(requests: JSONRequests, getHTTP: (url: string) => PendingRequest<string>) {
  const { getJSON, postJSON, deleteJSON } = requests;
  const api = envelopeCalls(requests);
  const accounts = customerAccounts(api);
  const users = businessAccounts(api);
  const ofStore = customerOfStore(api);
  const { getFavorites, addFavorite, removeFavorite, deleteCustomer, getMerchantRelatedInfo } = ofStore;
  const delivery = addressBook(api);
  const billing = addressBook(api, 'billing_address');
  const methods = consumerPaymentMethods(api);

  /** The address of a document, or the document itself. */
  const policy = (kind: string) => (merchant_id: Id, as_html?: boolean) =>
    urlOf(getJSON<{ url: string }>(apiPath`terms/merchant/${merchant_id}/${kind}.json`)).then(url => (as_html ? getHTTP(url) : url));

  return {
    signUp: (
      email: string,
      name: string,
      phone_number: string,
      address: Maybe<Address>,
      date_of_birth: unknown,
      password: string,
      password_confirmation: string,
      merchant_id: Id,
    ) =>
      accounts.signUp({
        email,
        name,
        phone_number,
        address,
        date_of_birth,
        password,
        password_confirmation,
        merchant_id,
      }),
    signUpWithToken: (
      email: Maybe<string>,
      name: Maybe<string>,
      phone_number: string,
      country_code: Maybe<string>,
      date_of_birth: unknown,
      token: string,
      merchant_id: Id,
    ) =>
      accounts.signUpWithToken({
        email,
        name,
        phone_number,
        country_code,
        date_of_birth,
        token,
        merchant_id,
      }),
    /** Texts a code to the phone. */
    sendLoginToken: (email: Maybe<string>, name: Maybe<string>, phone_number: string, country_code?: Maybe<string>) =>
      accounts.requestToken({ email, name, phone_number, country_code }),
    signUpAvailability: (email?: Maybe<string>, phone_number?: Maybe<string>) => accounts.signUpAvailability(given({ email, phone_number })),
    signIn: {
      with: {
        // The server reads each provider's token under another name.
        facebook: (accessToken: string, merchant_id: Id, date_of_birth?: unknown, bundle_id?: Maybe<string>) =>
          accounts.signInWithProvider({ provider: 'facebook', accessToken, merchant_id, date_of_birth, bundle_id }),
        google: (access_token: string, merchant_id: Id, date_of_birth?: unknown, bundle_id?: Maybe<string>) =>
          accounts.signInWithProvider({ provider: 'google', access_token, merchant_id, date_of_birth, bundle_id }),
        apple: (data: object, merchant_id: Id, bundle_id?: Maybe<string>) =>
          accounts.signInWithProvider({ ...data, provider: 'apple', merchant_id, bundle_id }),
        emailPass: (email: string, password: string, bundle_id?: Maybe<string>) => accounts.signIn({ email, password, bundle_id }),
        token: (phone_number: string, token: string, bundle_id?: Maybe<string>) => accounts.signIn({ phone_number, token, bundle_id }),
        /** Signs in a business user. The server expects the first field as it stands. */
        universal: (email: string, password: string) => users.signIn({ efef: 'sss', user: { email, password } }),
      },
    },
    sendPassword: accounts.sendPassword,
    forgotPassword: (email: string) => users.resetPassword({ email }),
    signOut: accounts.signOut,
    universalSignOut: users.signOut,

    Customer: {
      getCurrentCustomerUser: () => accounts.getCurrent(),
      getCurrentMerchantUser: () => dataOf(users.getCurrent()),
      getCurrentDistributorUser: () => dataOf(users.getCurrentOfDistributor()),
    },
    ifLoggedIn: () => dataOf(accounts.getCurrent()),
    userDetails: accounts.getDetails,
    getMerchantRelatedInfo: (merchant_id: Id) => getMerchantRelatedInfo(merchant_id),
    updateCustomer: (field: string, value: unknown) => accounts.update({ [field]: value }),
    associateToMerchant: (merchant_id: Id, push_token?: Maybe<string>) => postJSON(apiPath`users/customer/merchant/${merchant_id}.json`, { push_token }),
    deleteCustomer,

    addDeliveryAddress: delivery.add,
    editDeliveryAddress: delivery.change,
    deleteDeliveryAddress: delivery.delete,
    addBillingAddress: billing.add,
    editBillingAddress: billing.change,
    deleteBillingAddress: billing.delete,

    addCreditCard: (nonce: string) => postJSON<SignedInCustomer & { new_card?: CreditCard }>('users/customer/credit_card.json', { nonce }),
    updateCreditCard: (card_token: CreditCardToken, card_data?: object) => updateCreditCard(api, { ...card_data, card_token }),
    removeCreditCard: (card_token: CreditCardToken) => deleteJSON(apiPath`users/customer/credit_card/${card_token}.json`),
    paymentMethods: {
      list: (merchant_id: Id) => methods.list(`${merchant_id}_merchant`),
      store: methods.store,
    },

    favorites: { getFavorites, addFavorite, removeFavorite },
    settings: {
      getNotificationPreference: (merchant_id: Id) => ofStore.getNotificationPreference(merchant_id),
      updateNotificationPreference: (channels: string[], merchant_id: Id) => ofStore.updateNotificationPreference(channels, merchant_id),
    },
    chat: {
      getConversations: (merchant_id: Id) => getJSON('notification_center/chat/customer/conversations.json', { participant_id: merchant_id }),
      getConversation: (conversation_id: Id) => getJSON(apiPath`notification_center/chat/customer/conversations/${conversation_id}.json`),
      ...chats(api),
    },

    getTermsAndConditions: policy('terms_and_conditions'),
    getPrivacyPolicy: policy('privacy_policy'),
    getReturnAndRefundPolicy: policy('return_and_refund_policy'),
    getContentClaim: () => getHTTP(`${settings.assetHost}/terms/customers/content_claim.html`),
    /** Whether the browser keeps the API host's cookies on this page; nothing when the server doesn't say. */
    cookieCheck: (stage: 'init' | 'verify' | 'approved') =>
      getJSON<{ has_cookies: boolean }>('cookie_status/check.json', { stage }).then(response => response.data),
  };
}

/** The messages of a store, a part of the `merchants` family. */
export function messageCalls(requests: JSONRequests) {
  const { SkippableMethod } = requests;
  return {
    getMessages: (merchant_id: Id) => SkippableMethod<{ messages: StoreMessage[] }>(apiPath`users/customer/merchant/${merchant_id}/messages.json`)(),
    getSortedMessages<Message extends StoreMessage>(messages: Message[]) {
      return { old: messages.filter(({ active }) => !active), current: messages.filter(({ active }) => active) };
    },
    appNotificationViewed: merchants(envelopeCalls(requests)).removeNotification,
  };
}

async function urlOf(pending: Promise<ApiResponse<{ url: string }>>): Promise<string> {
  const { data, description } = await pending;
  return data ? data.url : Promise.reject(description);
}
