import { Component, input, output } from '@angular/core';
import { SafeHtmlPipe } from '../../../common/markup/safe_html_pipe';
import { fromJson } from '../../../common/ui/from_json';
import { Themed } from '../../../common/ui/theme/themed';
import { ClubFactsComponent } from '../pieces/club_facts';
import { ClubImageComponent } from '../pieces/club_image';
import { PriceWrapperComponent } from '../pieces/price_wrapper';
import { SubscriptionButtonComponent } from '../pieces/subscription_button';
import { type WineClubRecord } from '../../../platform/records/wine_club_model';

/** One club in full. */
@Component({
  selector: 'ov-club-container',
  imports: [ClubFactsComponent, ClubImageComponent, PriceWrapperComponent, SafeHtmlPipe, SubscriptionButtonComponent],
  hostDirectives: [Themed],
  template: `
    @if (club(); as club) {
      @if (club.name) {
        <club-image [image]="club.image" />
        <div class="ov-plan">
          @if (club.subscribed) {
            <button type="button" class="ov-plan-link" (click)="showDetails.emit(club)">See my subscription details</button>
          }
          <h2 class="ov-plan-name" data-hook="club-name">{{ club.name }}</h2>
          <price-wrapper [price]="club.display_amount" />
          <ov-club-facts [club]="club" />
          <subscription-button [isSubscriber]="club.subscribed" (subscribeToClub)="subscribeClub.emit(club)" />
        </div>
      }
      <div class="ov-plan-details">
        <b>Details:</b>
        <div [innerHTML]="club.description | safeHtml"></div>
      </div>
    }
  `,
  styleUrl: './club_container.css',
  host: { class: 'ov-element' },
})
export class ClubContainerComponent {
  readonly club = input(undefined, { transform: fromJson<WineClubRecord> });
  readonly subscribeClub = output<WineClubRecord>();
  readonly showDetails = output<WineClubRecord>();
}
