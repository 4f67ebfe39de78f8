import { Directive } from '@angular/core';

/** For a control inside a link or a clickable card: its click acts on the control alone. */
@Directive({ selector: '[ovStopEvent]', host: { '(click)': 'stop($event)' } })
export class StopEventDirective {
  readonly stop = stopEvent;
}

/** What the directive does, for a control that listens to its clicks anyway and comes by the dozen. */
export function stopEvent(event: Event): void {
  event.preventDefault();
  event.stopPropagation();
}

/** For a link inside a clickable row: it is followed, and the row hears nothing of it. */
@Directive({ selector: '[ovStopPropagation]', host: { '(click)': '$event.stopPropagation()' } })
export class StopPropagationDirective {}
