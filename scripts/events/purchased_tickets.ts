import { Component, input } from '@angular/core';
import { type ItemOrderRecord } from '../../web_platform/client/calls/item_order_calls';
import { type Id } from '../../web_platform/records/product_records';

const SHOWN_ID_LENGTH = 8;

/** The shopper's tickets, to be shown at the door. */
@Component({
  selector: 'ov-purchased-tickets',
  template: `
    <h2 class="ov-tickets-title" tabindex="-1">Order #{{ shortId(order().id) }}</h2>
    @for (item of order().order_items; track $index) {
      <p class="ov-tickets-line">
        <span>{{ item.description }}</span> <b>{{ item.number_of_units }} {{ item.number_of_units === 1 ? 'ticket' : 'tickets' }}</b>
      </p>
    }
    @for (row of order().payment_details?.price_descriptors; track $index) {
      @if ($last) {
        <p class="ov-tickets-line ov-tickets-total">
          <span>{{ row.title }}</span> <span>{{ row.value }}</span>
        </p>
      }
    }
  `,
  styles: `
    :host {
      display: block;
      margin-top: 16px;
      padding: 16px;
      border: 1px solid var(--ov-line);
      border-radius: 8px;
    }
    .ov-tickets-title {
      margin: 0 0 8px;
      font-size: 1.125rem;
    }
    .ov-tickets-line {
      display: flex;
      gap: 16px;
      justify-content: space-between;
      margin: 0;
      padding: 4px 0;
    }
    .ov-tickets-total {
      margin-top: 4px;
      padding-top: 8px;
      border-top: 1px solid var(--ov-line);
    }
  `,
  host: { role: 'region', 'aria-label': 'Your tickets' },
})
export class PurchasedTickets {
  readonly order = input.required<ItemOrderRecord>();

  protected shortId(id: Id): string {
    return String(id).slice(0, SHOWN_ID_LENGTH);
  }
}
