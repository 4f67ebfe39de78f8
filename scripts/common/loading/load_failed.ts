import { Component, input } from '@angular/core';
import { type Loaded } from './loaded';

/** Says in its place that something could not be loaded, and offers to try again. Shows nothing otherwise. */
@Component({
  selector: 'ov-load-failed',
  template: `
    @if (of().state() === 'failed') {
      <div class="ov-load-failed" role="alert">
        <span><ng-content /></span>
        <button type="button" (click)="of().reload()">Try again</button>
      </div>
    }
  `,
  styleUrl: './load_failed.css',
})
export class LoadFailed {
  readonly of = input.required<Loaded<unknown>>();
}
