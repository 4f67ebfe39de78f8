import { Component, input } from '@angular/core';
import { mdiGiftOutline } from '@mdi/js';
import { Icon } from '../../../common/ui/icon/icon';
import { type EGiftCard } from './egift_card';

@Component({
  selector: 'ov-gift-checkout-item',
  imports: [Icon],
  template: `
    <ov-icon [path]="icon" />
    <span class="ov-thing-name">
      <span role="text" aria-label="eGift card name">eGift Card</span>
      <span class="ov-thing-details" role="text" aria-label="eGift card details" data-hook="gift-card-name">{{ order().name }}</span>
    </span>
  `,
  styleUrl: './single_thing.css',
})
export class GiftCheckoutItemComponent {
  readonly order = input.required<EGiftCard>();

  protected readonly icon = mdiGiftOutline;
}
