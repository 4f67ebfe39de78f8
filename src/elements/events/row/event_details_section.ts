import { Component, computed, input } from '@angular/core';
import { type ListedEvent } from '../event_record';
import { plainText } from '../event_texts';

/** The beginning of the description. */
@Component({
  selector: 'ov-event-details-section',
  template: `
    @if (event().description) {
      <div data-hook="event-description">
        <b tabindex="0" role="note" aria-label="Details">Details</b>
        <div class="ov-event-description" tabindex="0" role="note" data-hook="details-section-description" [attr.aria-label]="text()">{{ text() }}</div>
        <span class="ov-event-cut">...</span>
      </div>
    }
  `,
  styles: `
    :host {
      display: block;
      font-size: 15px;
      line-height: 1.5;
    }
    .ov-event-description {
      max-height: 120px;
      overflow: hidden;
      overflow-wrap: anywhere;
    }
    .ov-event-cut {
      display: block;
      margin-top: -0.5em;
    }
  `,
})
export class EventDetailsSectionComponent {
  readonly event = input<ListedEvent>({});

  protected readonly text = computed(() => plainText(this.event().description));
}
