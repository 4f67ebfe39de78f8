/*
 * Turns what a shopper does with an account into requests: signing up and in, addresses, cards,
 * favourites, chat and policies. Calls go through the JSON functions passed in, except for
 * documents, which getHTTP fetches as text. Many calls resolve to the whole API response, others
 * are unwrapped by dataOf or urlOf first, so a caller has to know which kind it is using. The
 * messages of a store form a separate table, where sorting works on a list that the caller has
 * already fetched.
 */
import { settings } from '../../settings';
import type { ApiResponse } from './api_response';
import { apiPath } from './api_path';
import { dataOf, given, type JSONRequests } from './json_requests';
import type { Address, CreditCard, CreditCardToken, CustomerUser, Identifier, Maybe, UserDetails } from './records';
import type { PendingRequest } from './transport';

/**
 * Shared by the answers to sign-up, customer sign-in and field updates, so the caller can read the
 * customer the same way after each.
 */
interface WithCustomer {
  customer_user: CustomerUser;
}

interface WithAddresses {
  /** The whole list of the changed kind. */
  addresses: Address[];
  /**
   * Adding, editing and deleting share this type, so test for the field before using it.
   */
  new_address?: Address;
}

/**
 * The business user's counterpart of WithCustomer, under a key of its own. Code that reads
 * customer_user finds nothing here.
 */
interface WithMerchantUser {
  merchant_app_user: Record<string, unknown>;
}

interface StoreMessage {
  /** Still to be read. */
  active?: boolean;
  [field: string]: unknown;
}

/**
 * The shopper's account. Signing in makes the server set its cookie for the API host; later calls carry it.
 * Nothing is kept here.
 */
export function customerCalls({ getJSON, postJSON, deleteJSON }: JSONRequests, getHTTP: (url: string) => PendingRequest<string>) {
  // provider stands before the fields, so a provider among them would win. The callers, facebook
  // and google, pass none.
  const openIdSignIn = (provider: string, fields: object) => postJSON<WithCustomer>('users/customer/openid_sign_in.json', { provider, ...fields });

  /** The address of a document, or the document itself. */
  const policy = (kind: string) => (merchant_id: Identifier, as_html?: boolean) =>
    urlOf(getJSON<{ url: string }>(apiPath`terms/merchant/${merchant_id}/${kind}.json`)).then(url => (as_html ? getHTTP(url) : url));

  return {
    // The arguments are positional and several neighbours are plain strings, so two swapped ones
    // still compile. The passwords aren't compared here; both are sent as given.
    signUp: (
      email: string,
      name: string,
      phone_number: string,
      address: Maybe<Address>,
      date_of_birth: unknown,
      password: string,
      password_confirmation: string,
      merchant_id: Identifier,
    ) =>
      postJSON<WithCustomer>('users/customer/sign_up.json', {
        email,
        name,
        phone_number,
        address,
        date_of_birth,
        password,
        password_confirmation,
        merchant_id,
      }),
    // Takes a token where signUp takes a password and its confirmation, and a country code where
    // signUp takes an address. Email and name may be null here, but the phone number may not.
    signUpWithToken: (
      email: Maybe<string>,
      name: Maybe<string>,
      phone_number: string,
      country_code: Maybe<string>,
      date_of_birth: unknown,
      token: string,
      merchant_id: Identifier,
    ) =>
      postJSON<WithCustomer>('users/customer/token_sign_up.json', {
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
      postJSON<string>('users/customer/request_token.json', { email, name, phone_number, country_code }),
    // Either argument can be left out, so one of the two can be asked about alone.
    signUpAvailability: (email?: Maybe<string>, phone_number?: Maybe<string>) =>
      postJSON<{ sign_up_availability: boolean }>('users/customer/sign_up_availability.json', given({ email, phone_number })),
    signIn: {
      with: {
        // The server reads each provider's token under another name.
        facebook: (accessToken: string, merchant_id: Identifier, date_of_birth?: unknown, bundle_id?: Maybe<string>) =>
          openIdSignIn('facebook', { accessToken, merchant_id, date_of_birth, bundle_id }),
        google: (access_token: string, merchant_id: Identifier, date_of_birth?: unknown, bundle_id?: Maybe<string>) =>
          openIdSignIn('google', { access_token, merchant_id, date_of_birth, bundle_id }),
        // data comes from the caller as a whole, so provider, merchant_id and bundle_id follow it
        // and can't be overridden. openIdSignIn spreads its fields last and would let data win.
        apple: (data: object, merchant_id: Identifier, bundle_id?: Maybe<string>) =>
          postJSON<WithCustomer>('users/customer/openid_sign_in.json', { ...data, provider: 'apple', merchant_id, bundle_id }),
        emailPass: (email: string, password: string, bundle_id?: Maybe<string>) =>
          postJSON<WithCustomer>('users/customer/sign_in.json', { email, password, bundle_id }),
        // Shares its path with emailPass; the server can tell the two only by the fields:
        // phone_number and token, or email and password.
        token: (phone_number: string, token: string, bundle_id?: Maybe<string>) =>
          postJSON<WithCustomer>('users/customer/sign_in.json', { phone_number, token, bundle_id }),
        /** Signs in a business user. The server expects the first field as it stands. */
        universal: (email: string, password: string) => postJSON<WithMerchantUser>('users/sign_in.json', { efef: 'sss', user: { email, password } }),
      },
    },
    sendPassword: (email: string, merchant_id: Identifier) => getJSON('users/customer/send_password.json', { email, merchant_id }),
    forgotPassword: (email: string) => postJSON<{ message: string }>('users/reset_password.json', { email }),
    signOut: () => postJSON('users/customer/logout.json'),
    // Goes with the business sign-in at users/sign_in.json, while signOut uses the customer path.
    universalSignOut: () => postJSON('users/sign_out.json'),

    Customer: {
      getCurrentCustomerUser: () => getJSON<WithCustomer>('users/customer/current.json'),
      // dataOf takes off the response around the answer, but the user still sits under
      // merchant_app_user.
      getCurrentMerchantUser: () => dataOf(getJSON<WithMerchantUser>('users/current_user.json')),
      getCurrentDistributorUser: () => dataOf(getJSON<Record<string, unknown>>('distributor_users.json')),
    },
    // Asks the same path as getCurrentCustomerUser, which gives the whole response; this one
    // passes it through dataOf.
    ifLoggedIn: () => dataOf(getJSON<WithCustomer>('users/customer/current.json')),
    userDetails: () => getJSON<UserDetails>('users/customer/full_info.json'),
    getMerchantRelatedInfo: (merchant_id: Identifier) =>
      getJSON<{ store_credits?: unknown; referral_coupon?: unknown }>(apiPath`users/customer/merchant/${merchant_id}.json`, { omit_history: true }),
    // Changes one field a call, with its name as the key: updateCustomer("phone_number", "555")
    // sends { phone_number: "555" }.
    updateCustomer: (field: string, value: unknown) => postJSON<WithCustomer>('users/customer.json', { [field]: value }),
    // One path serves three calls that differ in their verb: getMerchantRelatedInfo reads it, this
    // posts to it and deleteCustomer deletes it.
    associateToMerchant: (merchant_id: Identifier, push_token?: Maybe<string>) =>
      postJSON(apiPath`users/customer/merchant/${merchant_id}.json`, { push_token }),
    deleteCustomer: (merchant_id: Identifier) => deleteJSON(apiPath`users/customer/merchant/${merchant_id}.json`, { id: merchant_id }),

    // The address is nested under address and set last, so params can add fields beside it but not
    // replace it.
    addDeliveryAddress: (address: Address, params?: object) => postJSON<WithAddresses>('users/customer/address.json', { ...params, address }),
    // Unlike when adding, the fields are sent as they are, without an address around them unless
    // params brings one.
    editDeliveryAddress: (address_id: Identifier, params: object) => postJSON<WithAddresses>(apiPath`users/customer/address/${address_id}.json`, params),
    deleteDeliveryAddress: (address_id: Identifier) => deleteJSON<WithAddresses>(apiPath`users/customer/address/${address_id}.json`),
    // The billing calls mirror the delivery ones on another path; a change to the shape of one
    // kind probably concerns the other.
    addBillingAddress: (address: Address, params?: object) => postJSON<WithAddresses>('users/customer/billing_address.json', { ...params, address }),
    editBillingAddress: (address_id: Identifier, params: object) => postJSON<WithAddresses>(apiPath`users/customer/billing_address/${address_id}.json`, params),
    deleteBillingAddress: (address_id: Identifier) => deleteJSON<WithAddresses>(apiPath`users/customer/billing_address/${address_id}.json`),

    addCreditCard: (nonce: string) => postJSON<WithCustomer & { new_card?: CreditCard }>('users/customer/credit_card.json', { nonce }),
    // card_token is set after card_data, so the card named by the argument is the one sent,
    // whatever card_data holds.
    updateCreditCard: (card_token: CreditCardToken, card_data?: object) =>
      postJSON<WithCustomer>('users/customer/update_credit_card.json', { ...card_data, card_token }),
    removeCreditCard: (card_token: CreditCardToken) => deleteJSON(apiPath`users/customer/credit_card/${card_token}.json`),
    paymentMethods: {
      // The payment service names a receiver by id and kind: merchant 42 becomes "42_merchant".
      list: (merchant_id: Identifier) =>
        getJSON<Record<string, unknown>[]>('payments/customers/payment_methods.json', { payment_receiver: `${merchant_id}_merchant` }),
      // Here the caller passes the receiver ready made, in the form that list builds. The optional
      // chaining makes missing params fail with the same message as a missing receiver.
      store(params: { payment_receiver: string; [field: string]: unknown }) {
        if (!params?.payment_receiver) throw new Error('payment method params must contain a payment_receiver');
        return postJSON<Record<string, unknown>[]>('payments/customers/payment_methods.json', params);
      },
    },

    favorites: {
      getFavorites: (merchant_id: Identifier) => getJSON(apiPath`users/customer/merchant/${merchant_id}/favorite_products.json`),
      // Adding and removing share a path with favorite_product in the singular and differ in the
      // verb; the list has the plural.
      addFavorite: (merchant_id: Identifier, product_id: Identifier) =>
        postJSON(apiPath`users/customer/merchant/${merchant_id}/favorite_product/${product_id}.json`),
      removeFavorite: (merchant_id: Identifier, product_id: Identifier) =>
        deleteJSON(apiPath`users/customer/merchant/${merchant_id}/favorite_product/${product_id}.json`),
    },
    settings: {
      getNotificationPreference: (merchant_id: Identifier) =>
        getJSON<{ promotional_channels: string[] }>(apiPath`users/customer/merchant/${merchant_id}/notification_preference.json`),
      // The channels come first and the merchant second, the reverse of the order in addFavorite.
      // They are sent under the name that getNotificationPreference answers with.
      updateNotificationPreference: (channels: string[], merchant_id: Identifier) =>
        postJSON(apiPath`users/customer/merchant/${merchant_id}/notification_preference.json`, { promotional_channels: channels }),
    },
    chat: {
      getConversations: (merchant_id: Identifier) => getJSON('notification_center/chat/customer/conversations.json', { participant_id: merchant_id }),
      getConversation: (conversation_id: Identifier) => getJSON(apiPath`notification_center/chat/customer/conversations/${conversation_id}.json`),
      // The server takes a list of participants, so the one id is wrapped. messages may be missing
      // from the answer.
      newConversation: (participant_id: Identifier) =>
        postJSON<{ id: Identifier; messages?: unknown[] }>('notification_center/chat/customer/conversations.json', {
          participant_ids: [participant_id],
        }),
      newEmailMessage: (params: object) => postJSON('notification_center/chat/customer/message.json', params),
    },

    getTermsAndConditions: policy('terms_and_conditions'),
    getPrivacyPolicy: policy('privacy_policy'),
    getReturnAndRefundPolicy: policy('return_and_refund_policy'),
    // A fixed page on the asset host, the same for every merchant, so no address has to be looked
    // up first as with the other policies.
    getContentClaim: () => getHTTP(`${settings.assetHost}/terms/customers/content_claim.html`),
    /** Whether the browser keeps the API host's cookies on this page; nothing when the server doesn't say. */
    cookieCheck: (stage: 'init' | 'verify' | 'approved') =>
      getJSON<{ has_cookies: boolean }>('cookie_status/check.json', { stage }).then(response => response.data),
  };
}

/** The messages of a store, a part of the `merchants` family. */
export function messageCalls({ deleteJSON, SkippableMethod }: JSONRequests) {
  return {
    getMessages: (merchant_id: Identifier) => SkippableMethod<{ messages: StoreMessage[] }>(apiPath`users/customer/merchant/${merchant_id}/messages.json`)(),
    // Sends nothing; it splits a fetched list and keeps the order within both halves. A message
    // without active counts as old: of { active: true }, {} and { active: false }, the first is
    // current and the other two are old.
    getSortedMessages<Message extends StoreMessage>(messages: Message[]) {
      return { old: messages.filter(({ active }) => !active), current: messages.filter(({ active }) => active) };
    },
    // Viewing is reported by deleting the store's notification, not by posting a mark.
    appNotificationViewed: (merchant_id: Identifier) => deleteJSON(apiPath`merchants/${merchant_id}/app_notification.json`),
  };
}

async function urlOf(pending: Promise<ApiResponse<{ url: string }>>): Promise<string> {
  const { data, description } = await pending;
  // An answer without data rejects with its description, which isn't wrapped in an Error. For a
  // policy this also means that getHTTP isn't called.
  return data ? data.url : Promise.reject(description);
}
