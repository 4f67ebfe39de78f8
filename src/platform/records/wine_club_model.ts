/* eslint-disable @typescript-eslint/no-unsafe-declaration-merging -- the model carries every field of its record */
import { copyRecord } from './copy_record';
import { type Id } from './product_records';

/** Something that a club's members pay beside the bottles: a fee, or a plan of their choice. */
export interface ClubAddon {
  readonly id?: Id;
  readonly description?: string;
  readonly active?: boolean;
  readonly is_delivery_fee?: boolean;
  readonly is_selectable?: boolean;
  readonly subtotal_amount?: string;
  readonly tax_amount?: string;
  readonly total_amount?: string;
}

/** A store from which members get their bottles. */
export interface ClubFulfiller {
  readonly name?: string;
  readonly address?: { readonly full_address?: string };
  /** "<id>_merchant". */
  readonly entity_str?: string;
}

/** A wine club as the API server sends it; more fields come along than are named here. */
export interface WineClubRecord {
  id?: Id;
  name?: string;
  /** Markup. */
  description?: string;
  image?: string;
  /** The price before taxes and add-ons. */
  amount?: string;
  tax_amount?: string;
  total_amount?: string;
  display_amount?: string | number;
  delivery_fee?: string;
  /** "month". */
  cycle?: string;
  /** Some clubs say "month" here, others "monthly". */
  cycle_friendly_name?: string;
  /** The signed-in customer has subscribed. */
  subscribed?: boolean;
  allow_pickup?: boolean;
  limited_cycle_enabled?: boolean;
  limited_cycle_options?: number[];
  addons?: ClubAddon[];
  fulfillers?: ClubFulfiller[];
}

export interface WineClubModel extends WineClubRecord {
  addons: ClubAddon[];
  fulfillers: ClubFulfiller[];
}

const CHECKOUT_FIELDS = [
  'id',
  'name',
  'description',
  'total_amount',
  'amount',
  'display_amount',
  'delivery_fee',
  'tax_amount',
  'subscribed',
  'image',
  'cycle',
  'limited_cycle_options',
  'limited_cycle_enabled',
  'addons',
] as const satisfies (keyof WineClubRecord)[];

export type ClubToCheckout = Pick<WineClubRecord, (typeof CHECKOUT_FIELDS)[number]>;

/** A club to which shoppers subscribe, with what its record says about its ways and prices. */
export class WineClubModel {
  #checkoutObject: ClubToCheckout | undefined;

  constructor(record: WineClubRecord) {
    copyRecord(record, this);
    this.addons ??= [];
    this.fulfillers ??= [];
  }

  /** What a host page's own checkout is handed. */
  getCheckoutObject(): ClubToCheckout {
    return (this.#checkoutObject ??= Object.fromEntries(CHECKOUT_FIELDS.map(field => [field, this[field]])));
  }

  getActiveAddons(): ClubAddon[] {
    return this.addons.filter(({ active, is_delivery_fee }) => active && !is_delivery_fee);
  }

  getPriceCycle(): string {
    return `$${this.total_amount} / ${this.cycle}`;
  }

  hasPickup(): boolean {
    return Boolean(this.allow_pickup);
  }

  hasDelivery(): boolean {
    return this.deliveryFee !== undefined;
  }

  hasShipping(): boolean {
    return this.shippingFee !== undefined;
  }

  get deliveryFee(): ClubAddon | undefined {
    return this.addons.find(({ is_delivery_fee }) => is_delivery_fee);
  }

  /** Known by its name alone. */
  get shippingFee(): ClubAddon | undefined {
    return this.addons.find(({ description }) => description === 'Shipping Fee');
  }

  get isSubscribed(): boolean {
    return Boolean(this.subscribed);
  }

  get hasFulfiller(): boolean {
    return this.fulfillers.length > 0;
  }

  get hasManyFulfillers(): boolean {
    return this.fulfillers.length > 1;
  }

  get selectableAddons(): ClubAddon[] {
    return this.addons.filter(({ is_selectable }) => is_selectable);
  }

  get hasSelectableAddons(): boolean {
    return this.selectableAddons.length > 0;
  }
}

const PERIODS: Readonly<Record<string, string>> = { daily: 'day', weekly: 'week', monthly: 'month', quarterly: 'quarter', yearly: 'year', annually: 'year' };

/** For a price "… / month", whichever way the club says it. */
export function clubPeriod(cycle: string | undefined): string {
  return PERIODS[cycle?.toLowerCase() ?? ''] ?? cycle ?? '';
}
