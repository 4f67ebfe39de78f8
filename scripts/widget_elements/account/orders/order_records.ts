import { type OrderLine } from '../../../../web_platform/records/product_records';
import { type ScheduleWindow } from '../../../common/texts/schedule_texts';

/** A line of an order, of an invoice or of the items on back order. */
export interface SingleProductOrder extends OrderLine {
  /** "put_in_storage" for goods that the distributor keeps for the buyer, "release_from_storage" when they are sent out. */
  stored_item_action?: string;
}

/** A placed order, as the order history sends it. */
export interface OrderRecord {
  id: string;
  short_id: string;
  type: string;
  pretty_type: string;
  created_at: string;
  subtotal_amount?: number;
  tax_amount?: number;
  total_amount?: number;
  single_product_orders: SingleProductOrder[];
  shipping_information?: { tracking_numbers?: string[] } | null;
  delivery_address?: { full_address?: string } | null;
  delivery_window?: ScheduleWindow;
  payment_method?: { card_type?: string; last_4?: string } | null;
}

/** What the money summary reads of an invoice. */
export interface InvoiceAmounts {
  price_unit?: { subtotal_amount?: Amount; tax_amount?: Amount };
  total_amount?: number;
  invoice_items?: { item_type?: string; subtotal_amount?: Amount }[];
}

interface Amount {
  units?: number;
}
