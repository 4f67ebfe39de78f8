import { type Id } from '../../platform/records/product_records';
import { addUrlToHistory } from '../../platform/runtime/url_params_management';
import { jsonForm } from '../../platform/records/json_form';
import { type ListedProduct, type ProductRequest } from '../../common/widget/widget_contracts';
import { EventsWidget } from '../frames/events_widget';
import { onHistoryStep } from '../history_steps';
import { type InlineParams, inlineWidget, SHOP_REQUESTS } from './inline_widget';

interface Entity {
  id?: Id;
  type: string;
}

export interface EventsParams extends InlineParams {
  merchant_id?: Id;
  /** The merchant or distributor whose events are listed. */
  entity: Entity;
  associated_merchants?: unknown;
  enable_dynamic_height?: boolean;
  store_front_url?: string;
}

const WRAPPER_ID = 'orvalia-inline-events-single-event-wrapper';

/**
 * The list of events in the page itself. An event that the shopper opens takes its place, in a frame that is made for the
 * first one.
 */
export class EventsInlineWidget extends inlineWidget('Events', [...SHOP_REQUESTS, 'goToCheckout', 'goToLogin']) {
  singleEventWidget?: EventsWidget;
  readonly innerElementWrapper = Object.assign(document.createElement('div'), { id: WRAPPER_ID });
  private readonly params: EventsParams;
  private readonly noteEntry: () => void;
  private heightCallback?: (height: number) => void;

  constructor(element: Element, params: EventsParams, onReady?: () => void) {
    super(element, { disable_location_hash_sync: true }, onReady);
    this.onGoToCheckout(() => false);
    this.params = jsonForm(params);
    const { entity, associated_merchants: associatedMerchants } = this.params;
    this.element!.append(this.innerElementWrapper);
    const list = this.show('ov-events', { entity, associatedMerchants });
    list.addEventListener('notifyEventClick', event => this.showEvent(entity.id!, (event as CustomEvent<{ id: Id }>).detail.id));
    this.showEventsWidget();

    this.noteEntry = onHistoryStep(state => {
      const { ov_event_id, ov_merchant_id } = Object(state) as { ov_event_id?: Id; ov_merchant_id?: Id };
      if (ov_event_id && ov_merchant_id) this.showEvent(ov_merchant_id, ov_event_id, true);
      else this.showEventsWidget();
    });
  }

  /** With `keepUrl` the browser's history stays as it is. */
  showEvent(entityId: Id, eventId: Id, keepUrl?: boolean, noScroll?: boolean): void {
    if (this.singleEventWidget) this.singleEventWidget.showEvent(entityId, eventId);
    else this.singleEventWidget = this.openFrame(entityId, eventId);
    if (!keepUrl) {
      addUrlToHistory('Event', entityId, 'event_id', eventId);
      this.noteEntry();
    }
    this.showSingleEventWidget(noScroll);
  }

  private openFrame(entityId: Id, event_id: Id): EventsWidget {
    const { merchant_id, store_front_url } = this.params;
    const params = {
      merchant_id,
      entity: { ...this.params.entity, id: entityId },
      event_id,
      store_front_url,
      disable_location_hash_sync: true,
      enable_dynamic_height: true,
      sells_tickets: false,
    };
    const widget = new EventsWidget(this.innerElementWrapper, params, () => void widget.setOwnerEntity(this.params.entity));
    widget.onOpenProduct(product => void this.callback('openProduct')?.(product));
    widget.registerCall('goToCheckout', request => this.callback('goToCheckout')?.(request));
    widget.onPerformAction((action, params) => this._performAction(action, params));
    widget.onInnerHeightChanged(height => {
      this.innerElementWrapper.style.height = `${height}px`;
      this.heightCallback?.(height);
    });
    return widget;
  }

  showSingleEventWidget(noScroll?: boolean): void {
    this.setOpen(true);
    if (!noScroll) this.innerElementWrapper.scrollIntoView();
  }

  showEventsWidget(): void {
    this.setOpen(false);
  }

  private setOpen(isOpen: boolean): void {
    this.innerElementWrapper.style.display = isOpen ? '' : 'none';
    this.customElement!.style.display = isOpen ? 'none' : '';
  }

  /** Changes whose events the page in the frame shows, also before it is there. */
  async setOwnerEntity(entity: Entity): Promise<void> {
    this.params.entity = entity;
    await this.singleEventWidget?.setOwnerEntity(entity);
  }

  /** Merchants' pages know the product by its own "id" here. */
  protected override productRequest(product: ListedProduct): ListedProduct & ProductRequest {
    return { ...product, ...super.productRequest(product) };
  }

  onInnerHeightChanged(callback: (height: number) => void): void {
    this.heightCallback = callback;
  }
}
