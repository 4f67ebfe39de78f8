import { type EventRecord } from '../../platform/records/event_model';

/** An event as a listing shows it. */
export interface ListedEvent extends EventRecord {
  /** Markup. */
  description?: string;
  start_time?: string;
  end_time?: string;
  all_day?: boolean;
  /** Empty for an event without a picture of its own. */
  image?: string;
  online_event_url?: string;
  email?: string;
  phone_number?: string;
  store_name?: string;
  address?: string;
  participating_merchants?: unknown[];
  product_ids?: unknown[];
  event_tickets_config?: (EventRecord['event_tickets_config'] & { enable?: boolean }) | null;
  /** Sold so far. */
  tickets_count?: number;
  sale_end_date?: string;
  /** The name under which the server files a shopper's tickets. */
  loose_reference?: string;
}
