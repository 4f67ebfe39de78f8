import { booleanAttribute, Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { mdiChevronDown, mdiClockOutline, mdiCreditCardOutline, mdiEmailOutline, mdiPhone, mdiTruckOutline } from '@mdi/js';
import { CART_STORE } from '../../cart_store';
import { PhoneFormatFilterPipe } from '../../filters/pipes';
import { Host } from '../../host/host';
import { MerchantHours } from '../../hours/merchant_hours';
import { Icon } from '../../ui/icon/icon';
import { type CardStore } from './card_store';
import { MerchantCard } from './merchant_card';
import { MerchantCardDragger } from './merchant_card_dragger';
import { hoursOf, MerchantHoursPreview } from './merchant_hours_preview';

/**
 * Everything about one store. Where it was found by products, the screen puts these between its tags, and the card leads to
 * the checkout. Looking at a store never changes the cart; the first bottle from it does.
 */
@Component({
  selector: 'ov-merchant-card-full',
  imports: [Icon, MatButton, MerchantCard, MerchantHours, MerchantHoursPreview, PhoneFormatFilterPipe],
  templateUrl: './merchant_card_full.html',
  styleUrls: ['./card.css', './merchant_card_full.css'],
})
export class MerchantCardFull {
  protected readonly cart = inject(CART_STORE);
  protected readonly host = inject(Host);
  protected readonly sheet = inject(MerchantCardDragger, { optional: true });

  readonly merchant = input<CardStore | null>();
  readonly isCurrent = input(false, { transform: booleanAttribute });
  readonly canSelectStore = input(false, { transform: booleanAttribute });
  readonly selectStore = output<CardStore>();

  protected readonly icons = { mdiChevronDown, mdiClockOutline, mdiCreditCardOutline, mdiEmailOutline, mdiPhone, mdiTruckOutline };
  protected readonly showProducts = computed(() => !!this.merchant()?.available_products?.length);
  protected readonly hasStoreHours = computed(() => hoursOf(this.merchant()).hasStoreHours());
  /** Folded above a list of products, for each store anew. */
  protected readonly showStoreHours = linkedSignal({ source: () => this.merchant()?.id, computation: () => !this.showProducts() });
}
