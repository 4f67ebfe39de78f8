import { Component, computed, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { mdiCalendarCheckOutline, mdiTicketOutline } from '@mdi/js';
import { EVENT_PICTURE } from '../../../platform/runtime/host_pictures';
import { Icon } from '../../../common/ui/icon/icon';
import { type ListedEvent } from '../event_record';

/** The event's picture, and the button that stands for the whole card. */
@Component({
  selector: 'ov-event-image-section',
  imports: [Icon, MatButton],
  template: `
    @if (event().image) {
      <img class="ov-event-image" alt="Event image" aria-label="Event image" loading="lazy" data-hook="event-image" [src]="event().image" />
    } @else if (event().image === '') {
      <div class="ov-event-no-image" role="group" tabindex="0" aria-label="Event default page" data-hook="event-deafult-image">
        <img alt="Event default image" [src]="defaultImage" />
      </div>
    }
    <button type="button" matButton="filled" class="ov-event-more ov-primary-alt-background">
      <ov-icon matButtonIcon [path]="icon()" />
      More Details
    </button>
  `,
  styles: `
    :host {
      display: grid;
      gap: 12px;
      align-content: start;
    }
    .ov-event-image {
      display: block;
      width: 100%;
      /* Kept free until the picture tells its own. */
      aspect-ratio: auto 3 / 2;
      min-height: 100px;
      max-height: 200px;
      border-radius: 8px;
      background: #efeae2;
      object-fit: contain;
    }
    .ov-event-no-image {
      display: grid;
      place-items: center;
      height: 150px;
      border-radius: 8px;
      background: #efeae2;
    }
    .ov-event-no-image img {
      width: 64px;
      height: 64px;
    }
    .ov-event-more {
      width: 100%;
    }
  `,
})
export class EventImageSectionComponent {
  readonly event = input<ListedEvent>({});

  protected readonly defaultImage = EVENT_PICTURE;
  protected readonly icon = computed(() => (this.event().event_tickets_config?.enable ? mdiTicketOutline : mdiCalendarCheckOutline));
}
