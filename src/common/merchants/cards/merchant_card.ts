import { booleanAttribute, Component, computed, inject, input, output } from '@angular/core';
import { mdiChevronRight, mdiGlassCocktail, mdiPhone, mdiStorefront } from '@mdi/js';
import { Address2ndLinePipe, PhoneFormatFilterPipe } from '../../filters/pipes';
import { merchantTypeIcon } from '../../filters/place_filters';
import { Icon } from '../../ui/icon/icon';
import { type CardStore } from './card_store';
import { MerchantCardDragger } from './merchant_card_dragger';
import { MerchantStatus } from './merchant_status';

/**
 * One store to look at or to choose: name, place, whether it is open. What stands between its tags follows below, for example
 * what the store has of a cart.
 */
@Component({
  selector: 'ov-merchant-card',
  imports: [Address2ndLinePipe, Icon, MerchantStatus, PhoneFormatFilterPipe],
  templateUrl: './merchant_card.html',
  styleUrls: ['./card.css', './merchant_card.css'],
  host: { role: 'group', tabindex: '0', 'aria-label': 'Store option' },
})
export class MerchantCard {
  /** A card in a sheet opens and closes it. */
  protected readonly sheet = inject(MerchantCardDragger, { optional: true });

  readonly merchant = input<CardStore | null>();
  readonly isCurrent = input(false, { transform: booleanAttribute });
  readonly canSelectStore = input(false, { transform: booleanAttribute });
  readonly fullWidthName = input(false, { transform: booleanAttribute });
  readonly selectStore = output<CardStore>();

  protected readonly icons = { mdiChevronRight, mdiPhone };
  protected readonly typeIcon = computed(() => (merchantTypeIcon(this.merchant()) === 'fa-glass' ? mdiGlassCocktail : mdiStorefront));
}
