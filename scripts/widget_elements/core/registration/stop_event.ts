import { Directive } from '@angular/core';

/** For a control inside a link or a clickable card: its click acts on the control alone. */
@Directive({ selector: '[ovStopEvent]', host: { '(click)': 'stop($event)' } })
export class StopEventDirective {
  stop(event: Event): void {
    event.preventDefault();
    event.stopPropagation();
  }
}
