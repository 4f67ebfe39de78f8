import { Component, computed, input } from '@angular/core';
import { fromJson } from '../../../common/ui/from_json';
import { Themed } from '../../../common/ui/theme/themed';
import { type ListedEvent } from '../event_record';
import { SingleEventRowComponent } from '../row/single_event_row';

/** Events one below the other, each a card that opens it. */
@Component({
  selector: 'ov-events-container',
  imports: [SingleEventRowComponent],
  hostDirectives: [Themed],
  template: `
    @for (event of list(); track event.id) {
      <!-- The card's own button does the same for the keyboard. -->
      <!-- eslint-disable-next-line @angular-eslint/template/click-events-have-key-events, @angular-eslint/template/interactive-supports-focus -->
      <div class="ov-event-card" data-hook="container-single-event" (click)="eventClick()?.(event)"><ov-single-event-row [event]="event" /></div>
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: 20px;
      container-type: inline-size;
    }
    .ov-event-card {
      box-sizing: border-box;
      max-height: 363px;
      padding: 20px;
      border: 1px solid var(--ov-line);
      border-radius: 12px;
      background: var(--ov-surface);
      overflow: hidden;
      cursor: pointer;
      transition: box-shadow 0.15s;
    }
    @media (hover: hover) {
      .ov-event-card:hover {
        box-shadow: 0 2px 12px rgb(0 0 0 / 10%);
      }
    }
    @container (max-width: 768px) {
      .ov-event-card {
        max-height: 800px;
        padding: 16px;
      }
    }
  `,
  host: { class: 'ov-element' },
})
export class EventsContainerComponent {
  readonly events = input(undefined, { transform: fromJson<readonly ListedEvent[]> });
  readonly eventClick = input<((event: ListedEvent) => void) | null>();

  protected readonly list = computed(() => this.events() ?? []);
}
