import { Injectable } from '@angular/core';
import { stats } from '../../platform/runtime/facades';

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
    // A merchant's page has no client that counts; the hidden frame does it there.
    const { widgetStat } = window.Sarvik as Partial<typeof window.Sarvik>;
    return (widgetStat?.event ?? stats.sendEvent)(this.systemType, eventType, { ...params, ...this.baseParams, customer_id: this.customer?.id });
  }
}
