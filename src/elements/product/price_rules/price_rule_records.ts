import { type ProductRecord, type Unit } from '../../../platform/records/product_records';
import { findAction } from '../../../common/actions/action_table';

/** One offer for an option as the server lists it. What it costs stands only in the markup of its corners. */
export interface PriceRule {
  grouping_name: string;
  /** The group's place; that of its first rule counts. */
  grouping_position?: number;
  /** The rule's place within the group. */
  sorting_position?: number;
  /** Absent on a discount by quantity. */
  grouping_assortment_name?: string | null;
  available?: boolean;
  display_elements?: Partial<Record<'top_left' | 'bottom_left' | 'top_right' | 'bottom_right', string>>;
  app_actions?: PriceRuleAction[];
}

/** What the rule's control does; the first action also says what the rule counts. */
export interface PriceRuleAction {
  type: string;
  title?: string;
  params?: {
    /** The product that the rule sells, when it is another than the page's. */
    product?: ProductRecord;
    stock_unit?: Unit;
    /** The number of base units from which on the rule applies. */
    quantity?: number;
    /** How many base units one step of an assortment rule adds. */
    assortment_quantity?: number;
    [name: string]: unknown;
  };
}

export type PricingPeriod = 'previous' | 'current' | 'next';

export function isAddToCart({ type }: PriceRuleAction): boolean {
  return findAction(type) === 'addToCart';
}
