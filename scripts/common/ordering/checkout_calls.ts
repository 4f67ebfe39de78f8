import { type EntityReference } from '../../../web_platform/configuration/global_config';
import { type TotalsAnswer, type TransactionOption } from './order_choices';
import { type ScheduleWindow } from '../texts/schedule_texts';
import { BANK_PATIENCE_MS } from '../../../web_platform/client/within_patience';
import { type ApiCalls, type ServerRecord } from '../api/api_calls';
import { entityPath, type MaybeId } from '../../../web_platform/client/api_path';

/** Orders of products. Each fails with the whole envelope, whose `errors` and `data` the checkout reads. */
export function transactions(api: ApiCalls) {
  return {
    getTotal: (customer: unknown, order: unknown, transaction_data: unknown, origin_url?: string) =>
      api.postJSON<TotalsAnswer>('transactions/get_total.json', { customer, order, transaction_data, origin_url }, true),
    placeOrder: (customer: { id?: MaybeId }, order: unknown, transaction_data: unknown, origin_url: string) =>
      api.postJSON<ServerRecord>('transactions', { customer_id: customer.id, customer, order, transaction_data, origin_url }, true, BANK_PATIENCE_MS),
    getOrderOptions: (merchant_id: MaybeId, offer_type: string, order: unknown) =>
      api.postJSON<{ order_options?: TransactionOption[] }>('transactions/order_options.json', { merchant_id, offer_type, order }, true),
    getDeliveryTimes: (merchant_id: MaybeId, address: unknown, order: unknown) =>
      api.postJSON<ScheduleWindow[]>('transactions/delivery_times.json', { merchant_id, customer: { address }, order }, true),
    getPickupDays: (merchant_id: MaybeId, order: unknown) =>
      api.postJSON<ScheduleWindow[]>('transactions/pickup_days.json', { merchant_id, order, use_pickup_windows: true }, true),
    getCheckoutConfig: (entity: EntityReference) => api.getJSON<ServerRecord>(`${entityPath(entity)}/checkout/config.json`, {}, true),
  };
}
