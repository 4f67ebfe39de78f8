import type { AnswerKind, ServerCalls } from '../server_calls';
import type { Id } from '../../records/product_records';

/** A gift card that a merchant sells, for a price of its own or one that the buyer chooses. */
export interface EGiftCardRecord {
  id?: string | number;
  type?: string;
  price?: number | string | null;
  /** What the card is worth. */
  credit?: number | string | null;
  /** What is charged for a card of a fixed worth, where the store says it. */
  item_price?: number | string;
  min_price?: number | string;
  max_price?: number | string;
  /** Markup. */
  description?: string;
}

export function giftCards<Kind extends AnswerKind>(api: ServerCalls<Kind>) {
  return {
    getGiftCards: (merchant_id: Id | undefined) => api.getJSON<{ gift_cards: EGiftCardRecord[] }>('gifts/gift_cards/list.json', { merchant_id }),
    /** Screens get the whole refusal: an answer may be lost, and a code is taken once. */
    redeem: (gift_code: string, merchant_id: Id | undefined) => api.postJSON<string>('gifts/gift_cards/redeem.json', { gift_code, merchant_id }, true),
  };
}
