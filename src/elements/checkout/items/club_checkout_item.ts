import { Component, computed, input } from '@angular/core';
import { CLUB_PICTURE } from '../../../platform/runtime/host_pictures';
import { formatPrice } from '../../../common/products/format_price';
import { clubPeriod, type WineClubRecord } from '../../../platform/records/wine_club_model';

/** A wine club's subscription. */
@Component({
  selector: 'ov-club-checkout-item',
  template: `
    @if (order().image) {
      <img class="ov-thing-image" data-hook="club-image" [src]="order().image" [alt]="order().name" />
    } @else {
      <img class="ov-thing-image" data-hook="club-image-default" alt="Default club image" [src]="defaultImage" />
    }
    <span class="ov-thing-name">
      <span role="text" aria-label="Club name">{{ order().name }}</span>
      <span class="ov-thing-details" role="text" aria-label="Club subscription details">{{ price() }} / {{ period() }}</span>
    </span>
  `,
  styleUrl: './single_thing.css',
})
export class ClubCheckoutItemComponent {
  readonly order = input.required<WineClubRecord>();

  protected readonly price = computed(() => formatPrice(this.order().display_amount));
  protected readonly period = computed(() => clubPeriod(this.order().cycle_friendly_name));
  protected readonly defaultImage = CLUB_PICTURE;
}
