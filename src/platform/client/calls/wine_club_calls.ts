import type { WineClubRecord } from '../../records/wine_club_model';
import { apiPath } from '../api_path';
import type { AnswerKind, ServerCalls } from '../server_calls';
import { BANK_PATIENCE_MS } from '../within_patience';
import { type Id } from '../../records/product_records';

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

/** Who gets a club's bottles, how, and who pays. */
export interface ClubApplication {
  customer: { address_id?: Id | undefined | null; payment_token?: string | null; phone_number?: string | null };
  order: { offer_type: string };
  /** The store that hands them out, as "<id>_merchant". */
  fulfiller?: string;
  addons?: { id?: Id | undefined }[];
  limited_cycles?: unknown;
  gift_info?: { is_a_gift?: boolean; name?: string; phone_number?: string; email?: string; note?: string };
}

export function wineClubs<Kind extends AnswerKind>(api: ServerCalls<Kind>) {
  return {
    getWineClubs: (merchantId: Id | undefined) => api.getJSON<WineClubRecord[]>(apiPath`wine_clubs/${merchantId}.json`),
    /** The subscription of the customer who is signed in. */
    getSubscriptionInfo: (merchantId: Id | undefined, clubId: Id | undefined) =>
      api.getJSON<{ club: WineClubRecord; subscription?: ClubSubscription }>(apiPath`wine_clubs/${merchantId}/${clubId}/subscription_details.json`),
    subscribe: (merchantId: Id | undefined, clubId: Id | undefined, application: ClubApplication) =>
      api.tell('POST', apiPath`wine_clubs/${merchantId}/${clubId}.json`, application, true, BANK_PATIENCE_MS),
  };
}
