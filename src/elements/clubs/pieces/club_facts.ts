import { Component, computed, input } from '@angular/core';
import { mdiCurrencyUsd, mdiRefresh } from '@mdi/js';
import { Icon } from '../../../common/ui/icon/icon';
import { clubPeriod, type WineClubRecord } from '../../../platform/records/wine_club_model';

const ICONS = { redo: mdiRefresh, 'dollar-sign': mdiCurrencyUsd };

/** A fact about something, with an icon in front. */
@Component({
  selector: 'ov-metadata-row',
  imports: [Icon],
  template: `
    <!-- sketch_clubs.ts draws the same before this code is there. -->
    <ov-icon [path]="icon()" />
    <span>
      {{ title() }}
      @if (shortDescription()) {
        <b>{{ shortDescription() }}</b>
      }
    </span>
  `,
  styles: `
    :host {
      display: flex;
      gap: 8px;
      align-items: center;
    }
    ov-icon {
      width: 20px;
      height: 20px;
      color: var(--ov-text-quiet);
    }
  `,
})
export class MetadataRowComponent {
  readonly iconName = input.required<keyof typeof ICONS>();
  readonly title = input<string>();
  readonly shortDescription = input<string>();

  protected readonly icon = computed(() => ICONS[this.iconName()]);
}

/** How often a club sends its bottles, and for how much. */
@Component({
  selector: 'ov-club-facts',
  imports: [MetadataRowComponent],
  template: `
    <!-- sketch_clubs.ts draws the same before this code is there. -->
    <ov-metadata-row iconName="redo" [title]="club().cycle_friendly_name" />
    <ov-metadata-row iconName="dollar-sign" title="Price: " [shortDescription]="price()" />
  `,
  styles: `
    :host {
      display: grid;
      gap: 6px;
    }
  `,
})
export class ClubFactsComponent {
  readonly club = input.required<WineClubRecord>();

  protected readonly price = computed(() => `$${this.club().display_amount ?? 0} /${clubPeriod(this.club().cycle_friendly_name)}`);
}
