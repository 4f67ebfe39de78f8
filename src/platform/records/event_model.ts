/* eslint-disable @typescript-eslint/no-empty-object-type, @typescript-eslint/no-unsafe-declaration-merging -- the model carries every field of its record */
import { copyRecord } from './copy_record';

/** An event as the API server sends it; more fields come along than are named here. */
export interface EventRecord {
  id?: string | number;
  title?: string;
  event_tickets_config?: EventTicketsConfiguration | null;
  [field: string]: unknown;
}

export interface EventTicketsConfiguration {
  ticket_price?: number;
  available_tickets?: number;
  free_event?: boolean;
}

export interface EventModel extends EventRecord {}

/** An event's record with its ticket settings; they are absent for an event without tickets. */
export class EventModel {
  constructor(record: EventRecord) {
    copyRecord(record, this);
  }

  get price(): number | undefined {
    return this.event_tickets_config?.ticket_price;
  }

  get availableTickets(): number | undefined {
    return this.event_tickets_config?.available_tickets;
  }

  get noPaymentRequired(): boolean | undefined {
    return this.event_tickets_config?.free_event;
  }
}
