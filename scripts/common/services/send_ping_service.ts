import { Injectable } from '@angular/core';

type EventParams = Record<string, unknown>;

/** Sends the page's statistics events: which banner was seen, swiped, clicked. */
@Injectable({ providedIn: 'root' })
export class SendPingService {
  private systemType = '';
  private baseParams: EventParams = {};
  private customer: { id?: unknown } | null | undefined;

  /** `systemType` is "StoreFrontWidget" or "MobileApp"; the parameters go with every event. */
  init(systemType: string, params: EventParams): void {
    this.systemType = systemType;
    this.baseParams = params;
  }

  addCustomerData(customer: { id?: unknown } | null | undefined): void {
    this.customer = customer;
  }

  sendEventPing(eventType: string, params?: EventParams): Promise<unknown> {
    return window.Sarvik.widgetStat.event(this.systemType, eventType, { ...params, ...this.baseParams, customer_id: this.customer?.id });
  }
}
