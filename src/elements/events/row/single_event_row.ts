import { Component, computed, input } from '@angular/core';
import { format } from 'date-fns';
import { fromJson } from '../../../common/ui/from_json';
import { Themed } from '../../../common/ui/theme/themed';
import { type ListedEvent } from '../event_record';
import { timesOf } from '../event_texts';
import { EventActionButtonsComponent } from './event_action_buttons';
import { EventDetailsSectionComponent } from './event_details_section';
import { EventImageSectionComponent } from './event_image_section';
import { EventMetadataSectionComponent } from './event_metadata_section';

/** One event, as a list shows it. Whoever places it opens the event when it is clicked. */
@Component({
  selector: 'ov-single-event-row',
  imports: [EventActionButtonsComponent, EventDetailsSectionComponent, EventImageSectionComponent, EventMetadataSectionComponent],
  hostDirectives: [Themed],
  template: `
    @if (record(); as event) {
      <div class="ov-event-side">
        <ov-event-image-section [event]="event" />
        @if (date(); as date) {
          <div class="ov-event-date ov-primary-alt-background" role="note" tabindex="0" [attr.aria-label]="'Event happens on ' + date.day + ' ' + date.month">
            <span class="ov-event-day">{{ date.day }}</span>
            <span>{{ date.month }}</span>
          </div>
        }
      </div>
      <div class="ov-event-main">
        <div class="ov-event-head">
          <h3 aria-level="2" class="ov-event-title" tabindex="0" [attr.aria-label]="event.title">{{ event.title }}</h3>
          <ov-event-action-buttons [event]="event" />
        </div>
        <div class="ov-event-texts">
          <ov-event-metadata-section [event]="event" />
          <ov-event-details-section [event]="event" />
        </div>
      </div>
    }
  `,
  styleUrl: './single_event_row.css',
  host: { class: 'ov-element' },
})
export class SingleEventRowComponent {
  readonly event = input(undefined, { transform: fromJson<ListedEvent> });

  protected readonly record = computed(() => this.event() ?? {});
  protected readonly date = computed(() => {
    const start = timesOf(this.record())?.start;
    return start && { day: format(start, 'd'), month: format(start, 'MMM').toUpperCase() };
  });
}
