import { type EntityReference } from '../../../web_platform/configuration/global_config';
import { type MerchantRecord } from '../../../web_platform/records/merchant_model';
import { ApiAnswer } from '../api/api_answer';
import { type ApiCalls, type ServerRecord } from '../api/api_calls';
import { apiPath, entityPath, type MaybeId } from '../../../web_platform/client/api_path';

export interface SignUpAvailability {
  sign_up_availability?: boolean;
  should_show_reminder?: boolean;
}

/** What a consumer's account answers to a sign-in; read by `CustomerModel`. */
export interface CustomerDetails {
  customer_user?: { customer_info?: ServerRecord } & ServerRecord;
  /** The payment gateway's client token. */
  Token?: string;
}

export interface AssociatedMerchantsOptions {
  onlyFields?: string[];
  supplyLinkRansackCriteria?: ServerRecord;
  ransackCriteria?: ServerRecord;
  limit?: number;
}

export interface EntityMetadata {
  entity_metadata?: ServerRecord;
}

/** Shoppers of an ordinary store. */
export function consumerAccounts(api: ApiCalls) {
  const openIdSignIn = (provider: ServerRecord, merchant_id: MaybeId, bundle_id?: string) =>
    api.postJSON<ServerRecord>('users/customer/openid_sign_in.json', { ...provider, merchant_id, bundle_id });

  return {
    facebookSignIn: (accessToken: string, merchantId: MaybeId, bundleId?: string) => openIdSignIn({ provider: 'facebook', accessToken }, merchantId, bundleId),
    googleSignIn: (token: string, merchantId: MaybeId, bundleId?: string) => openIdSignIn({ provider: 'google_jwt', token }, merchantId, bundleId),
    signIn: (email: string, password: string, merchant_id?: MaybeId) =>
      api.postJSON<ServerRecord>('users/customer/sign_in.json', { email, password, merchant_id }),
    tokenLogIn: (phone_number: string, token: string, merchant_id: MaybeId) =>
      api.postJSON<ServerRecord>('users/customer/sign_in.json', { phone_number, token, merchant_id }),
    signOut: () => api.postJSON('users/customer/logout.json'),
    resetPassword: (email: string, merchant_id: MaybeId) => api.getJSON('users/customer/send_password.json', { email, merchant_id }),
    newPassword: (reset_email_token: string, password: string, password_confirmation: string) =>
      api.postJSON('users/customer/new_password.json', { reset_email_token, password, password_confirmation }),
    /** Fails with the whole envelope: only some refusals say that nobody is signed in. */
    getCurrentUser: () => api.getJSON<ServerRecord>('users/customer/current.json', {}, true),
    signUpAvailability: (email?: string, phone_number?: string) =>
      api.postJSON<SignUpAvailability>('users/customer/sign_up_availability.json', {
        ...(email && { email }),
        ...(phone_number && { phone_number }),
      }),
    signUp: (email: string, name: string, password: string, password_confirmation: string, merchant_id: MaybeId, ov_captcha_token?: string) =>
      api.postJSON<ServerRecord>('users/customer/sign_up.json', {
        email,
        name,
        password,
        password_confirmation,
        ov_captcha_token,
        address: { state: null, city: null, street_address: null, zipcode: null, apt: null },
        date_of_birth: null,
        merchant_id,
      }),
    tokenSignUp: (email: string, name: string, phone_number: string, token: string, merchant_id: MaybeId) =>
      api.postJSON<ServerRecord>('users/customer/token_sign_up.json', { email, name, phone_number, token, merchant_id }),
    requestToken: (email: string | undefined, name: string | undefined, phone_number: string) =>
      api.postJSON('users/customer/request_token.json', { email, name, phone_number }),
    updateDetails: (details: ServerRecord) => api.postJSON<ServerRecord>('users/customer.json', details),
    userDetails: () => api.getJSON<CustomerDetails>('users/customer/full_info.json'),
  };
}

/** Users of a merchant who buy from a distributor. `owner` is the distributor. */
export function merchantUserAccounts(api: ApiCalls, owner: EntityReference) {
  return {
    signIn: (email: string, password: string) => api.postJSON<ServerRecord>('users/sign_in.json', { user: { email, password } }),
    signOut: () => api.postJSON('users/sign_out.json'),
    resetPassword: (email: string, sender_id: MaybeId) => api.postJSON('users/reset_password.json', { email, sender_id }),
    sendConfirmation: (email: string, sender_id: MaybeId) => api.postJSON<string>('users/send_confirmation.json', { email, sender_id }),
    getCurrentUser: () => api.getJSON<ServerRecord>('users/current_user.json', {}, true),
    switchToEntity: (userId: MaybeId, merchant_id: MaybeId) => api.postJSON(apiPath`users/${userId}/merchants.json`, { merchant_id }),
    getAssociatedMerchants: (userId: MaybeId, options: AssociatedMerchantsOptions = {}) =>
      api.getJSON<MerchantRecord[]>(apiPath`users/${userId}/merchants.json`, {
        only_fields: options.onlyFields,
        supply_link_ransack_criteria: options.supplyLinkRansackCriteria,
        ransack_criteria: options.ransackCriteria,
        limit: options.limit,
        ...(owner.type === 'distributor' && { marketplace_owner: { node_id: owner.id, node_type: 'distributor' } }),
      }),
    signUp: (details: ServerRecord) => api.postJSON<string>('merchant_app_users/wholesale_sign_up.json', details),
    wholesaleVerification: (details: ServerRecord) => api.postJSON<string>('merchant_app_users/wholesale_link_creation.json', details),
    newPassword: (reset_password_token: string, password: string, password_confirmation: string) =>
      api.postJSON('users/set_new_password.json', { user: { reset_password_token, password, password_confirmation } }),
    getMerchantMetadata: (entity: EntityReference, merchantId: MaybeId) =>
      api.getJSON<EntityMetadata>(`${apiPath`merchants/${merchantId}`}/entities/${entityPath(entity)}.json`),
    signUpAvailability: (email?: string) => api.getJSON<SignUpAvailability>(`${entityPath(owner)}/merchant_app_user/sign_up_availability.json`, { email }),
    ...entityUserDetails(api, owner),
  };
}

/** Users of the distributor itself, who act for its customers. */
export function distributorUserAccounts(api: ApiCalls, owner: EntityReference) {
  return {
    signIn: (email: string, password: string) => api.postJSON<ServerRecord>('distributor_users/sign_in.json', { distributor_user: { email, password } }),
    signOut: () => api.deleteJSON('distributor_users/sign_out.json'),
    resetPassword: (email: string, sender_id: MaybeId) => api.postJSON('distributor_users/reset_password.json', { email, sender_id }),
    getCurrentUser: () => api.getJSON<ServerRecord>('distributor_users.json', {}, true),
    getAssociatedMerchants: (_userId: MaybeId, options: AssociatedMerchantsOptions = {}) =>
      api.getJSON<MerchantRecord[]>('distributor_users/associations/merchants.json', {
        only_fields: options.onlyFields,
        ransack_criteria: options.ransackCriteria,
        supply_link_ransack_criteria: options.supplyLinkRansackCriteria,
        limit: options.limit,
      }),
    /** Such a user needs no leave of the server to act for a store. */
    switchToEntity: () => ApiAnswer.of(Promise.resolve({})),
    getMerchantMetadata: (entity: EntityReference, merchantId: MaybeId, only_fields: string[] = []) =>
      api.getJSON<EntityMetadata>(apiPath`distributors/${entity.id}/entities/merchants/${merchantId}.json`, { only_fields }),
    signUpAvailability: (email?: string) => api.getJSON<SignUpAvailability>(`${entityPath(owner)}/distributor_user/sign_up_availability.json`, { email }),
    newPassword: (reset_password_token: string, password: string, password_confirmation: string) =>
      api.postJSON('distributor_users/set_new_password.json', { distributor_user: { reset_password_token, password, password_confirmation } }),
    ...entityUserDetails(api, owner),
  };
}

function entityUserDetails(api: ApiCalls, owner: EntityReference) {
  return {
    updateDetails: (entity_params: ServerRecord) => api.putJSON<ServerRecord>(`${entityPath(owner)}/users/me.json`, { entity_params }),
    updateSingleUserDetails: (entity: EntityReference, userId: MaybeId, entity_params: ServerRecord) =>
      api.putJSON<ServerRecord>(entityPath(entity) + apiPath`/users/${userId}.json`, { entity_params }),
  };
}
