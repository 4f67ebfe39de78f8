import { getPageGuid } from '../../../../web_platform/client/guid';
import { type EntityReference } from '../../../../web_platform/configuration/global_config';
import { type MerchantRecord } from '../../../../web_platform/records/merchant_model';
import { type ProductRecord } from '../../../../web_platform/records/product_records';
import { type ApiCalls, type ServerRecord } from './api_calls';
import { apiPath, entityPath, type Id } from './api_path';
import { events, forms, merchants, productLists, reviews } from './catalog';
import { corporateOrders } from './orders';
import { type Parameters } from './query_string';

export interface PreferredMerchantsQuery {
  entityId?: Id;
  productId?: Id;
  address?: unknown;
  offerTypes?: string[];
  optionParams?: unknown;
  currentMerchantId?: Id;
  merchantIds?: Id[];
  limit?: number;
}

export interface PreferredMerchant {
  merchant: MerchantRecord;
  offer_types?: unknown;
}

export interface GiftInformation {
  is_a_gift?: boolean;
  name?: string;
  phone_number?: string;
  email?: string;
  note?: string;
}

/** Where the caller's network address lies. */
export interface NetworkLocation {
  city?: string;
  zip?: string;
  country_code?: string;
  latitude?: number;
  longitude?: number;
}

export interface SingleCallsApi extends ApiCalls {
  readonly actorScope: string | undefined;
}

/** The calls that belong to no family, and the short names of some that do. */
export function singleCalls(api: SingleCallsApi) {
  const corporate = corporateOrders(api);
  /** These calls name the store that the user acts for themselves. */
  const actingAs = (acting_as_entity: string | undefined): Parameters => {
    const actor_scope = api.actorScope;
    return actor_scope && acting_as_entity ? { actor_scope, acting_as_entity } : {};
  };

  return {
    ...events(api),
    ...forms(api),
    ...merchants(api),
    ...productLists(api),
    ...reviews(api),

    placeCorporateOrder: corporate.place,
    getCurrentCorporateOrder: corporate.getCurrent,
    getCorporateOrder: corporate.get,
    updateCorporateOrderProducts: corporate.updateProducts,
    deleteCorporateOrderRecipient: corporate.deleteRecipient,
    updateCorporateOrderRecipient: corporate.updateRecipient,
    createCorporateOrderRecipient: corporate.createRecipient,
    uploadCorporateOrderRecipients: corporate.uploadRecipients,

    // Stores and entities
    getTermsOfServicePage: (merchantId: Id) => api.getJSON<{ url: string }>(apiPath`terms/merchant/${merchantId}/terms_and_conditions`),
    getPrivacyPolicyPage: (merchantId: Id) => api.getJSON<{ url: string }>(apiPath`terms/merchant/${merchantId}/privacy_policy`),
    getEntityInfo: (entity: EntityReference) => api.getJSON<ServerRecord>(`${entityPath(entity)}/info`),
    getConsumerPage: (merchantId: Id, pageId: Id) =>
      api.getJSON<{ page_slug: string; html_container?: { html_content?: string } }>(apiPath`merchants/${merchantId}/pages/${pageId}.json`),
    preferredMerchants: (query: PreferredMerchantsQuery) =>
      api.getJSON<{ merchants: PreferredMerchant[] }>('merchants/preferred_merchants.json', {
        merchant_ids: query.merchantIds,
        entity_id: query.entityId,
        address: query.address,
        offer_types: query.offerTypes,
        product_id: query.productId,
        option_params: query.optionParams,
        current_merchant_id: query.currentMerchantId,
        limit: query.limit,
      }),
    getConnectedStores: (entity_id: Id, products_params?: unknown, entities_params?: unknown, merchant_fields?: string[]) =>
      api.getJSON<{ entity: MerchantRecord; products: ProductRecord[] }[]>('supply_chain/merchants', {
        entity_id,
        products_params,
        entities_params,
        merchant_fields,
      }),

    // Users of a business
    getEntityUsers: (entity: EntityReference, limit?: number, skip?: number, ransack_criteria: ServerRecord = {}) =>
      api.getJSON<{ users: ServerRecord[]; users_count: number }>(`${entityPath(entity)}/users.json`, { skip, limit, ransack_criteria }),
    getEntityUser: (entity: EntityReference, userId: Id) => api.getJSON<ServerRecord>(entityPath(entity) + apiPath`/users/${userId}.json`),
    getRoles: (merchantId: Id) => api.getJSON<{ id: Id; name: string }[]>(apiPath`merchants/${merchantId}/users/roles.json`),
    addUser: (merchantId: Id, entity_params: ServerRecord) => api.postJSON(apiPath`merchants/${merchantId}/users.json`, { entity_params }),

    // Shoppers
    getMerchantRelatedInfo: (merchantId: Id, omitHistory = true) =>
      api.getJSON<{ store_credits?: number; payment_credits?: unknown }>(
        apiPath`users/customer/merchant/${merchantId}.json`,
        omitHistory ? { omit_history: true } : {},
      ),
    postProspectiveCustomer: (merchant: { id?: Id }, details: ServerRecord) =>
      api.postJSON(apiPath`merchants/${merchant.id}/prospective_customer.json`, details),
    createAvailabilityNotification: (product_id: Id, product_query: unknown, sender_entity_id: Id, address: unknown, phoneNumber: string) =>
      api.postJSON('notification_center/event_subscription.json', {
        event_name: 'product_option.back_in_stock',
        event_action_name: 'sms',
        sender_entity_id,
        receiver_channel_identifier: phoneNumber,
        event_context: { address, product_id, product_query },
      }),
    getLocationData: () => api.getJSON<NetworkLocation>('users/location_data.json'),
    sendEventStat: (widget_name: string, event_name: string, event_params: unknown) =>
      api.postJSON('widget_stat.json', { _type: 'WidgetEventStat', widget_name, event_name, event_params, guid: getPageGuid() }),

    // Gift cards, subscriptions and clubs
    getGiftCards: (merchant_id: Id) => api.getJSON<{ gift_cards: ServerRecord[] }>('gifts/gift_cards/list.json', { merchant_id }),
    getAllSubscriptions: (parameters: Parameters = {}) => api.getJSON<ServerRecord[]>('payments/customers/subscriptions', parameters),
    unsubscribeFromSubscription: (id: Id) => api.deleteJSON<ServerRecord[]>(apiPath`payments/customers/subscriptions/${id}`),
    updateSubscription: (id: Id, changes: ServerRecord) => api.putJSON<ServerRecord>(apiPath`payments/customers/subscriptions/${id}`, changes),
    getWineClubs: (merchantId: Id) => api.getJSON<ServerRecord[]>(apiPath`wine_clubs/${merchantId}.json`),
    subscribeToWineClub: (
      merchantId: Id,
      clubId: Id,
      offer_type: string,
      addressId: Id | null,
      phoneNumber: string | null | undefined,
      paymentToken: string | null | undefined,
      fulfiller?: unknown,
      addons?: unknown,
      limited_cycles?: unknown,
      { is_a_gift, name, phone_number, email, note }: GiftInformation = {},
    ) =>
      api.postJSON<ServerRecord>(apiPath`wine_clubs/${merchantId}/${clubId}.json`, {
        customer: { address_id: addressId ?? null, payment_token: paymentToken ?? null, phone_number: phoneNumber ?? null },
        order: { offer_type },
        fulfiller,
        addons,
        limited_cycles,
        gift_info: { is_a_gift, name, phone_number, email, note },
      }),

    // Products
    search: (merchant_ids?: Id[], ids?: Id[], all_merchant_products?: boolean) =>
      api.getJSON<{ products: ProductRecord[] }>('products/search.json', {
        ids,
        merchant_ids,
        all_merchant_products,
        new_style: true,
        with_barcode: true,
      }),
    /** `merchantIds` is one text with commas, as page attributes hold it. */
    getSearchPreview: (merchantIds: string, text: string, actingAsEntity?: string) => {
      const ids = merchantIds.split(',');
      return api.getJSON<{ keywords?: unknown[]; products?: ProductRecord[] }>('products/search_preview.json', {
        text,
        ...(ids.length > 1 ? { merchant_ids: ids } : { merchant_id: merchantIds }),
        ...actingAs(actingAsEntity),
        ov_request_flag_fast_search_preview: true,
      });
    },
    getProductPriceRules: (merchantId: Id, optionId: Id, pricing_period?: unknown, actingAsEntity?: string) =>
      api.getJSON<ServerRecord[]>(apiPath`merchants/${merchantId}/product_option/${optionId}/prices.json`, {
        pricing_period,
        ...actingAs(actingAsEntity),
      }),
    getOffers: (address: unknown, productId: Id, option_id: Id, merchantId: Id) =>
      api.getJSON<ServerRecord[]>(apiPath`merchants/${merchantId}/product/${productId}/offers.json`, { address, option_id }),
    getPriceEstimation: (productId: Id) => api.getJSON<ServerRecord>(apiPath`products/${productId}/price_estimation.json`),
  };
}
