import { actingFor } from '../../common/api/acting_for';
import { type ProductRecord } from '../../../web_platform/records/product_records';
import { type ApiCalls, type ServerRecord } from '../../common/api/api_calls';
import { apiPath, type MaybeId } from '../../../web_platform/client/api_path';
import { type Parameters } from '../../common/api/query_string';
import { type ContainerRecord } from '../catalog/containers/container_records';
import { type PriceRule } from './price_rules/price_rule_records';

export const search = (api: ApiCalls, merchant_ids?: MaybeId[], ids?: MaybeId[], all_merchant_products?: boolean) =>
  api.getJSON<{ products: ProductRecord[] }>('products/search.json', {
    ids,
    merchant_ids,
    all_merchant_products,
    new_style: true,
    with_barcode: true,
  });

export const merchantsSearch = (api: ApiCalls, merchant_ids: MaybeId[], parameters: Parameters = {}) =>
  api.getJSON<{ products: { product: ProductRecord }[] }>('products/search.json', { ...parameters, merchant_ids });

export const getProductContainer = (api: ApiCalls, id: MaybeId, merchantId: MaybeId, parameters: Parameters = {}) =>
  api.getJSON<ContainerRecord>(apiPath`merchants/${merchantId}/product_categories/${id}`, parameters);

export const getProductPriceRules = (api: ApiCalls, merchantId: MaybeId, optionId: MaybeId, pricing_period?: unknown, actingAsEntity?: string) =>
  api.getJSON<PriceRule[]>(apiPath`merchants/${merchantId}/product_option/${optionId}/prices.json`, {
    pricing_period,
    ...actingFor(api, actingAsEntity),
  });

/** A way to get the product, in the server's own markup. */
export interface OfferTypeOffer {
  type_html?: string;
  description_html?: string;
  price_html?: string;
}

export const getOffers = (api: ApiCalls, address: unknown, productId: MaybeId, option_id: MaybeId, merchantId: MaybeId) =>
  api.getJSON<OfferTypeOffer[]>(apiPath`merchants/${merchantId}/product/${productId}/offers.json`, { address, option_id });

export const getPriceEstimation = (api: ApiCalls, productId: MaybeId) => api.getJSON<ServerRecord>(apiPath`products/${productId}/price_estimation.json`);

export const createAvailabilityNotification = (
  api: ApiCalls,
  product_id: MaybeId,
  product_query: unknown,
  sender_entity_id: MaybeId,
  address: unknown,
  phoneNumber: string,
) =>
  api.postJSON('notification_center/event_subscription.json', {
    event_name: 'product_option.back_in_stock',
    event_action_name: 'sms',
    sender_entity_id,
    receiver_channel_identifier: phoneNumber,
    event_context: { address, product_id, product_query },
  });
