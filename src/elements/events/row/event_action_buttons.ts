import { Component, inject, input } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { mdiEmailOutline, mdiPhoneOutline } from '@mdi/js';
import { Icon } from '../../../common/ui/icon/icon';
import { stopEvent } from '../../../common/ui/stop_event';
import { ElementsEventsService } from '../elements_events_service';
import { type ListedEvent } from '../event_record';

/** Writes to the store, or calls it. */
@Component({
  selector: 'ov-event-action-buttons',
  imports: [Icon, MatIconButton],
  template: `
    @if (event().phone_number) {
      <button type="button" matIconButton aria-label="Call the store" data-hook="phone-action" (click)="actionClicked($event, 'tel')">
        <ov-icon [path]="icons.mdiPhoneOutline" />
      </button>
    }
    @if (event().email) {
      <button type="button" matIconButton aria-label="Mail the store" data-hook="email-action" (click)="actionClicked($event, 'mailto')">
        <ov-icon [path]="icons.mdiEmailOutline" />
      </button>
    }
  `,
  styles: `
    :host {
      display: flex;
      color: var(--ov-action-text);
    }
  `,
})
export class EventActionButtonsComponent {
  private readonly service = inject(ElementsEventsService);
  readonly event = input<ListedEvent>({});

  protected readonly icons = { mdiEmailOutline, mdiPhoneOutline };

  protected actionClicked(click: Event, scheme: 'mailto' | 'tel'): void {
    const { email, phone_number } = this.event();
    this.service.openLink(`${scheme}:${scheme === 'tel' ? phone_number : email}`, true);
    stopEvent(click);
  }
}
