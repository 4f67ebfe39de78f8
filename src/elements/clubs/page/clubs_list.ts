import { Component, computed, input, output } from '@angular/core';
import { fromJson } from '../../../common/ui/from_json';
import { Themed } from '../../../common/ui/theme/themed';
import { plainText } from '../../events/event_texts';
import { ClubFactsComponent } from '../pieces/club_facts';
import { ClubSubscribeSectionComponent } from '../pieces/club_image';
import { PriceWrapperComponent } from '../pieces/price_wrapper';
import { type WineClubRecord } from '../../../platform/records/wine_club_model';

/** A club among others. */
@Component({
  selector: 'ov-club-row',
  imports: [ClubFactsComponent, ClubSubscribeSectionComponent, PriceWrapperComponent],
  template: `
    <!-- sketch_clubs.ts draws the same before this code is there. -->
    @if (club(); as club) {
      @if (club.name) {
        <club-subscribe-section [image]="club.image" [isSubscriber]="club.subscribed" (subscribeToClub)="subscribeClub.emit(club)" />
        <div class="ov-club-main">
          <div class="ov-club-head">
            <!-- The block around the row opens the club; this is its way for the keyboard. -->
            <h3 class="ov-club-name" data-hook="club-name" [attr.aria-label]="club.name">
              <button type="button" class="ov-club-open">{{ club.name }}</button>
            </h3>
            <price-wrapper [price]="club.display_amount" />
          </div>
          <ov-club-facts [club]="club" />
          <div class="ov-club-details">
            <b>Details:</b>
            @if (description(); as text) {
              <div class="ov-club-description" role="note" data-hook="club-description" [attr.aria-label]="text">{{ text }}</div>
              <span class="ov-club-cut">...</span>
            }
          </div>
        </div>
      }
    }
  `,
  styleUrl: './club_row.css',
})
export class ClubRowComponent {
  readonly club = input<WineClubRecord>();
  readonly subscribeClub = output<WineClubRecord>();

  protected readonly description = computed(() => plainText(this.club()?.description));
}

/** The clubs of a merchant. */
@Component({
  selector: 'ov-clubs-list',
  imports: [ClubRowComponent],
  hostDirectives: [Themed],
  template: `
    <!-- sketch_clubs.ts draws the same before this code is there. -->
    @for (club of list(); track club.id) {
      <!-- The row's own button does the same for the keyboard. -->
      <!-- eslint-disable-next-line @angular-eslint/template/click-events-have-key-events, @angular-eslint/template/interactive-supports-focus -->
      <div class="ov-club" (click)="clubSelectedCallback.emit(club)"><ov-club-row [club]="club" (subscribeClub)="subscribeToClubCallback.emit($event)" /></div>
    } @empty {
      <p class="ov-no-clubs">No clubs yet.</p>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: 20px;
    }
    .ov-club {
      padding: 20px;
      border: 1px solid var(--ov-line);
      border-radius: 12px;
      background: var(--ov-surface);
      cursor: pointer;
      transition: box-shadow 0.15s;
    }
    @media (hover: hover) {
      .ov-club:hover {
        box-shadow: 0 2px 12px rgb(0 0 0 / 10%);
      }
    }
    .ov-no-clubs {
      margin: 0;
      padding: 48px 0;
      text-align: center;
    }
  `,
  host: { class: 'ov-element' },
})
export class ClubsListComponent {
  readonly clubs = input(undefined, { transform: fromJson<readonly WineClubRecord[]> });
  readonly clubSelectedCallback = output<WineClubRecord>();
  readonly subscribeToClubCallback = output<WineClubRecord>();

  protected readonly list = computed(() => this.clubs() ?? []);
}
