/* eslint-disable @typescript-eslint/no-empty-object-type, @typescript-eslint/no-unsafe-declaration-merging -- the model carries every field of its record */
import { copyRecord } from '../../../../web_platform/records/copy_record';

/** A gift card that a merchant sells, for a price of its own or one that the buyer chooses. */
export interface EGiftCardRecord {
  id?: string | number;
  type?: string;
  price?: number | string | null;
  min_price?: number | string;
  max_price?: number | string;
}

export interface EGiftCard extends EGiftCardRecord {}

export class EGiftCard {
  constructor(record: EGiftCardRecord) {
    copyRecord(record, this);
  }

  get name(): string {
    if (this.isFixedPrice()) return `$${this.price} eGift Card`;
    return this.isPriceRange() ? `$${this.min_price} - $${this.max_price} eGift Card` : 'eGift Card';
  }

  isFixedPrice(): boolean {
    return this.type === 'fixed_price';
  }

  isPriceRange(): boolean {
    return this.type === 'price_range';
  }
}
