/* eslint-disable @angular-eslint/component-selector -- merchants' styles know the pieces of a club by these names */
import { Component, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { mdiCheck } from '@mdi/js';
import { Icon } from '../../../common/ui/icon/icon';

/** Joins a club, or says that the customer has. */
@Component({
  selector: 'subscription-button',
  imports: [Icon, MatButton],
  template: `
    <!-- sketch_clubs.ts draws the same before this code is there. -->
    @if (isSubscriber()) {
      <button type="button" matButton="outlined" class="ov-subscribe" aria-disabled="true" data-hook="club-subscribed-button">
        <ov-icon matButtonIcon [path]="icon" />
        Subscribed
      </button>
    } @else {
      <button
        type="button"
        matButton="filled"
        class="ov-subscribe ov-primary-alt-background"
        data-hook="club-subscribe-button"
        (click)="subscribeToClub.emit($event)"
      >
        Subscribe Now
      </button>
    }
  `,
  styles: `
    .ov-subscribe {
      width: 100%;
    }
    .ov-subscribe[aria-disabled='true'] {
      cursor: default;
    }
  `,
})
export class SubscriptionButtonComponent {
  readonly isSubscriber = input<boolean>();
  readonly subscribeToClub = output<Event>();

  protected readonly icon = mdiCheck;
}
