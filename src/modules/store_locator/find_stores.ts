import { type Id } from '../../platform/records/product_records';
import { isBlank } from '../../common/language_extensions';
import { type MapPoint } from '../../common/maps/map_view';
import { type StoreTypeMatcher } from '../../common/merchants/store_type_picker';
import { type ListedStore, type StoresListService } from '../../common/merchants/stores_list_service';

/**
 * How a picker finds its stores: those that an entity or a product is linked to through its suppliers, those whose shelves
 * have a product, or (with any other type) those of a list.
 */
export type PickerType = 'supply_chain' | 'products' | 'merchants' | (string & {}) | undefined;

export interface PickerQuery {
  entity_id?: Id;
  products_params?: Record<string, unknown> | null;
}

export interface StoresQuestion {
  type: PickerType;
  query: PickerQuery | null | undefined;
  ids?: readonly Id[] | null | undefined;
  /** Where the map looks. */
  place?: MapPoint & { radius?: number };
  /** Where there are none, those that come next to this point are wanted. */
  nearestTo?: MapPoint;
  text?: string;
  matcher?: StoreTypeMatcher;
}

/** What the map's edge hides. */
const MARGIN_M = 500;
const USUAL_RADIUS_M = 5000;
const SMALLEST_RADIUS_M = 1000;
const LARGEST_RADIUS_M = 1e17;

export function looksAround(type: PickerType): boolean {
  return type === 'supply_chain' || type === 'products';
}

/** Undefined while something is missing to ask for. */
export function findStores(lists: StoresListService, question: StoresQuestion): (() => Promise<ListedStore[]>) | undefined {
  const { type, query, ids, place, text, matcher } = question;
  if (!looksAround(type)) return () => lists.getByIds([...(ids ?? [])]);
  if (!query || isBlank(query)) return undefined;
  // A text is looked for everywhere.
  if (text) return () => lists.getByProductsSupply({ ...query, entities_params: { text, ...matcher } });
  if (!place) return undefined;
  const { lat, lng, radius } = place;
  if (type === 'products') {
    const { products_params } = query;
    return isBlank(products_params)
      ? undefined
      : () => lists.getByLocation({ lat, lng }, shelfRadius(radius), { ...products_params, full_merchant_data: true });
  }
  return () => lists.getByProductsSupply({ ...query, entities_params: { ...matcher, lat, lng, radius: supplyRadius(radius) } });
}

export function supplyRadius(mapRadius: number | undefined): number {
  return Math.max(inner(mapRadius), SMALLEST_RADIUS_M);
}

export function shelfRadius(mapRadius: number | undefined): number {
  return Math.min(inner(mapRadius), LARGEST_RADIUS_M);
}

const inner = (mapRadius = NaN) => mapRadius - MARGIN_M || USUAL_RADIUS_M;
