import { type OrderItem } from '../../../platform/client/calls/item_order_calls';
import { EventModel } from '../../../platform/records/event_model';
import { type Id } from '../../../platform/records/product_records';
import { events } from '../../../platform/client/calls/event_calls';
import { type ListedEvent } from '../../events/event_record';
import { eventSpan, isMultpleDays } from '../../events/event_texts';
import { isSaleOver } from '../../events/ticket_sale';
import { type TotalsAnswer } from '../../../common/ordering/order_choices';
import { NothingToBuy } from '../nothing_to_buy';
import { paymentMethodStep } from '../payments/payment_method_step';
import { type Sale } from '../../../common/ordering/sale';
import { type OrderLookup } from '../../../common/ordering/order_lookup';
import { type CheckoutSection } from '../step';
import { type Origin } from '../checkout_service';
import { DirectOrderCheckoutService } from './direct_order_checkout_service';

/** Tickets of an event. */
export class EventCheckoutService extends DirectOrderCheckoutService<EventModel> {
  protected override readonly kept = ['eventTickets'] as const;
  private readonly paymentMethodStep = paymentMethodStep(this);

  protected override sections(): readonly CheckoutSection[] {
    return [{ section: 'More Options', steps: [this.paymentMethodStep] }];
  }

  protected override async loadItems(): Promise<void> {
    const { merchantId, contextId } = this.purchase;
    const { event } = await events(this.api).getEvent({ id: merchantId, type: 'merchant' }, contextId);
    if (!event) throw new NothingToBuy('No events with that id');
    this.isSaleOver = isSaleOver(event as ListedEvent);
    if (this.isSaleOver) return this.isUnavailable.set(true);
    this.takeItems(new EventModel(event));
  }

  private isSaleOver = false;

  override getErrorText(): string {
    return this.isSaleOver ? '<p>Tickets for this event are no longer sold</p>' : '<p>Event does not exist</p>';
  }

  /** The page's store also lists what takes place at the others of its chain. */
  override origin(): Origin {
    const event = this.order() as ListedEvent | undefined;
    return !event ? {} : event.store_name ? { name: event.store_name, address: event.address } : super.origin();
  }

  override boughtLines(): readonly string[] {
    const event = this.order() as ListedEvent | undefined;
    if (!event) return [];
    const isShort = !isMultpleDays(event);
    const when = [eventSpan(event, false), isShort && eventSpan(event, true)].filter(Boolean).join(', ');
    const tickets = this.tickets();
    return [event.title ?? '', when, `${tickets} ${tickets === 1 ? 'ticket' : 'tickets'}`];
  }

  /** The field for the tickets holds something else than a number of them. */
  private isMiscounted(): boolean {
    return Number.isNaN(this.checkoutData().eventTickets);
  }

  override shouldEnablePlaceOrder(): boolean {
    return !this.isMiscounted() && super.shouldEnablePlaceOrder();
  }

  protected override async getTotal(): Promise<TotalsAnswer | null> {
    return this.isMiscounted() ? null : super.getTotal();
  }

  private tickets(): number {
    return this.checkoutData().eventTickets || 1;
  }

  protected override orderItem({ id }: EventModel): OrderItem {
    return { item_type: 'event_ticket', item_id: id, item_quantity: this.tickets() };
  }

  protected override orderContent(): string {
    return ticketsOf(this.order()?.id, this.tickets());
  }

  protected override lookup(): OrderLookup | undefined {
    const event = this.order();
    const reference = event?.['loose_reference'];
    return typeof reference === 'string' ? { of: 'items', reference, name: ticketsOf(event!.id, '') } : undefined;
  }

  protected override trackBeginCheckout({ id, title, price }: EventModel): void {
    this.analytics.beginEventCheckout({ id, title, price });
  }

  protected override sale(): Sale {
    return { of: 'event_ticket' };
  }
}

function ticketsOf(eventId: Id | undefined, count: number | ''): string {
  return `event ${eventId} x ${count}`;
}
