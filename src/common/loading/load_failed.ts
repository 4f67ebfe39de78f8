import { Component, effect, input, untracked } from '@angular/core';
import { type Loaded } from './loaded';
import { retryAll, retryWithOthers } from './retry_together';

/** Says in its place that something could not be loaded, and offers to try again. Shows nothing otherwise. */
@Component({
  selector: 'ov-load-failed',
  template: `
    @if (of().state() === 'failed') {
      <div class="ov-load-failed" role="alert">
        <span><ng-content /></span>
        <button type="button" (click)="retryAll()">Try again</button>
      </div>
    }
  `,
  styleUrl: './load_failed.css',
})
export class LoadFailed {
  readonly of = input.required<Pick<Loaded<unknown>, 'state' | 'reload'>>();
  protected readonly retryAll = retryAll;

  constructor() {
    effect(onCleanup => {
      const load = this.of();
      if (load.state() === 'failed') onCleanup(retryWithOthers(() => untracked(() => load.reload())));
    });
  }
}
