import { Component, computed, input, output } from '@angular/core';
import { mdiTicketOutline } from '@mdi/js';
import { type EventModel } from '../../../platform/records/event_model';
import { Icon } from '../../../common/ui/icon/icon';
import { QuantityInputFieldComponent } from './quantity_input_field';

/** Tickets of an event, and how many. */
@Component({
  selector: 'ov-event-checkout-item',
  imports: [Icon, QuantityInputFieldComponent],
  template: `
    <ov-icon [path]="icon" />
    <span class="ov-thing-name" role="text" aria-label="Event name">{{ order().title }}</span>
    <ov-quantity-input-field [availableQuantity]="available()" [quantity]="quantity()" (quantityChanged)="quantityChanged.emit($event)" />
  `,
  styleUrl: './single_thing.css',
})
export class EventCheckoutItemComponent {
  readonly order = input.required<EventModel>();
  readonly quantity = input(1);
  readonly quantityChanged = output<number>();

  /** What is left; of an event that is sold out the server says so. */
  protected readonly available = computed(() => {
    const { availableTickets, tickets_count } = this.order();
    return availableTickets && Math.max(availableTickets - (Number(tickets_count) || 0), 1);
  });

  protected readonly icon = mdiTicketOutline;
}
