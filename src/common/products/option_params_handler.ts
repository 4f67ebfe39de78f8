import { Injectable } from '@angular/core';
import { mdiGiftOutline } from '@mdi/js';
import { getHumanizedComboLabel, getHumanizedSize, getUnitOfMeasure, joinWords } from '../texts/option_texts';
import type { ProductOption, Unit } from '../../platform/records/product_records';

export interface OptionTag {
  /** For `<ov-icon>`. */
  icon: string;
  tooltip: string;
}

const VALUE_ADDED_PACKAGE_TAGS = ['gift box', 'gift pack', 'vap', 'value added package', 'value added packaging'];
const VALUE_ADDED_PACKAGE: OptionTag = { icon: mdiGiftOutline, tooltip: 'Value Added Package' };

/** What an option is called, whether it can be had, and how it is marked. */
@Injectable({ providedIn: 'root' })
export class OptionParamsHandlerService {
  readonly getHumanizedSize = getHumanizedSize;
  readonly getHumanizedComboLabel = getHumanizedComboLabel;
  readonly getUnitOfMeasure: (units: Unit[]) => string | undefined = getUnitOfMeasure;

  getVintage(option: ProductOption): string | number | undefined {
    return option.option_params?.vintage;
  }

  getUnit(option: ProductOption): string | undefined {
    const unit = option.option_params?.size?.unit;
    return unit ? unit[0]!.toUpperCase() + unit.slice(1) : undefined;
  }

  /** The label that option lists read out to screen readers. */
  getOptionFullLabel(option: ProductOption): string {
    return this.isComboPack(option) ? getHumanizedComboLabel(option) : joinWords(getHumanizedSize(option), this.getVintage(option), this.getUnit(option));
  }

  isComboPack(option: ProductOption): boolean {
    return !!option.stock_components?.length;
  }

  isSizeAvailable(option: ProductOption): boolean {
    return !['Size not available', ''].includes(getHumanizedSize(option));
  }

  shouldShowSize(option: ProductOption): boolean {
    return !this.isComboPack(option) && getHumanizedSize(option) !== '';
  }

  isAvailable(option: ProductOption): boolean {
    return Number(option.quantity) > 0;
  }

  isOutOfStock(option: ProductOption): boolean {
    return option.quantity === 0 && option.max_purchase_quantity !== 0;
  }

  // Spelled so by every caller.
  isCallforAvailability(option: ProductOption): boolean {
    return option.max_purchase_quantity === 0;
  }

  getAvailabilityStatus(option: ProductOption): string {
    if (option.preorder_details) return 'Special Order';
    if (this.isAvailable(option)) return 'Available';
    if (this.isOutOfStock(option)) return 'Out of Stock';
    return this.isCallforAvailability(option) ? 'Call for Availability' : '';
  }

  /** The option's tags, at most one: every tag that is known today means the same. */
  getTagsForOption(option: ProductOption): OptionTag[] {
    const isValueAdded = !!option.original_option_params?.gift_pack || !!option.store_specific_tags?.some(tag => this.tagInfoFor(tag));
    return isValueAdded ? [VALUE_ADDED_PACKAGE] : [];
  }

  tagInfoFor(tag: string): OptionTag | undefined {
    return VALUE_ADDED_PACKAGE_TAGS.includes(tag) ? VALUE_ADDED_PACKAGE : undefined;
  }

  doesOptionHasTags(option: ProductOption): boolean {
    return this.getTagsForOption(option).length > 0;
  }
}
