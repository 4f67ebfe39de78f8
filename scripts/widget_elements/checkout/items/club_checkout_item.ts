import { Component, input } from '@angular/core';
import { settings } from '../../../../settings';

/** A wine club's subscription. */
export interface CheckedOutClub {
  readonly image?: string;
  readonly name?: string;
  readonly display_amount?: string | number;
  readonly cycle_friendly_name?: string;
}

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
      <span class="ov-thing-details" role="text" aria-label="Club subscription details">{{ order().display_amount }} / {{ order().cycle_friendly_name }}</span>
    </span>
  `,
  styleUrl: './single_thing.css',
})
export class ClubCheckoutItemComponent {
  readonly order = input.required<CheckedOutClub>();

  protected readonly defaultImage = settings.defaultClubPicture;
}
