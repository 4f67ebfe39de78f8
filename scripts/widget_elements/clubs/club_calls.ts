/*
 * Builds the server calls for wine clubs: listing a store's clubs, subscribing to one, and
 * reading, changing or ending subscriptions. Joining and the details of one club go by merchant
 * and club id, while the calls for existing subscriptions use the customer's own path and the
 * subscription's id. The functions keep no state and send through the ApiCalls they are given.
 */
import { BANK_PATIENCE_MS, type ApiCalls, type ServerRecord } from '../../common/api/api_calls';
import { apiPath, type MaybeId } from '../../common/api/api_path';
import { type Parameters } from '../../common/api/query_string';
import { type WineClubRecord } from './wine_club_model';

export interface GiftInformation {
  is_a_gift?: boolean;
  name?: string;
  phone_number?: string;
  email?: string;
  note?: string;
}

export const getWineClubs = (api: ApiCalls, merchantId: MaybeId) => api.getJSON<ServerRecord[]>(apiPath`wine_clubs/${merchantId}.json`);

/**
 * Address, token and phone number are sent as null when absent, because JSON would drop an
 * undefined key. The other optional values do drop out: without a gift, gift_info is sent as an
 * empty object.
 */
export const subscribeToWineClub = (
  api: ApiCalls,
  merchantId: MaybeId,
  clubId: MaybeId,
  offer_type: string,
  addressId: MaybeId | null,
  phoneNumber: string | null | undefined,
  paymentToken: string | null | undefined,
  fulfiller?: unknown,
  addons?: unknown,
  limited_cycles?: unknown,
  { is_a_gift, name, phone_number, email, note }: GiftInformation = {},
) =>
  api.postJSON<ServerRecord>(
    apiPath`wine_clubs/${merchantId}/${clubId}.json`,
    {
      customer: { address_id: addressId ?? null, payment_token: paymentToken ?? null, phone_number: phoneNumber ?? null },
      order: { offer_type },
      fulfiller,
      addons,
      limited_cycles,
      gift_info: { is_a_gift, name, phone_number, email, note },
    },
    false,
    BANK_PATIENCE_MS,
  );

export const getAllSubscriptions = (api: ApiCalls, parameters: Parameters = {}) => api.getJSON<ServerRecord[]>('payments/customers/subscriptions', parameters);

/**
 * Typed as a list of records, unlike updateSubscription, which gives a single one.
 */
export const unsubscribeFromSubscription = (api: ApiCalls, id: MaybeId) => api.deleteJSON<ServerRecord[]>(apiPath`payments/customers/subscriptions/${id}`);

export const updateSubscription = (api: ApiCalls, id: MaybeId, changes: ServerRecord) =>
  api.putJSON<ServerRecord>(apiPath`payments/customers/subscriptions/${id}`, changes);

/**
 * Amounts may come as text or as numbers, so convert them before adding: "5" + "2" is "52".
 */
export interface ClubSubscription {
  offer_type?: string;
  billing_day?: string;
  created_at?: string;
  address?: string;
  last_4?: string;
  amount?: string | number;
  delivery_fee?: string | number;
  tax_amount?: string | number;
  total_amount?: string | number;
}

/** Of the customer who is signed in. */
export const getSubscriptionDetails = (api: ApiCalls, merchantId: MaybeId, clubId: MaybeId) =>
  api.getJSON<{ club: WineClubRecord; subscription: ClubSubscription }>(apiPath`wine_clubs/${merchantId}/${clubId}/subscription_details.json`);
