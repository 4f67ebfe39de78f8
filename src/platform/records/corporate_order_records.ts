import type { Id, ProductOption, ProductRecord } from './product_records';

/** One order for many recipients, as the server sends it. */
export interface CorporateOrderRecord {
  id?: Id;
  /** "draft" until it is placed, then "pending" until the merchant approves it. */
  state?: string;
  single_product_orders?: GiftLine[];
  recipients?: RecipientRecord[];
}

/** What each recipient gets. */
export interface GiftLine {
  product: ProductRecord;
  quantity: number;
  /** The price of one. */
  price: number;
  option?: ProductOption;
}

type Text = string | null;

export interface RecipientRecord {
  id?: Id | null;
  name?: Text;
  email?: Text;
  phone_number?: Text;
  gift_note?: Text;
  /** One text for recipients of a file. */
  address?: { street_address?: Text; city?: Text; state?: Text; zipcode?: Text; apt?: Text } | Text;
}
