import { type EntityReference } from '../../../web_platform/configuration/global_config';
import { type ApiCalls, type ServerRecord } from '../api/api_calls';
import { apiPath, entityPath, type MaybeId } from '../api/api_path';

export function orderHistory(api: ApiCalls) {
  return {
    fetchOrders: (entity: EntityReference, skip = 0, limit = 20, query = '') =>
      api.getJSON<{ orders: ServerRecord[]; orders_count: number }>(`${entityPath(entity)}/order_history.json`, { skip, limit, query }),
    fetchOrder: (entity: EntityReference, orderId: MaybeId) => api.getJSON<ServerRecord>(entityPath(entity) + apiPath`/order_history/${orderId}.json`),
    itemStatus: (entity: EntityReference) => api.getJSON<ServerRecord>(`${entityPath(entity)}/order_history/item_status.json`),
  };
}
