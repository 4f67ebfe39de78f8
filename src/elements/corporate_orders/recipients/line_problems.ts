import { Component, input } from '@angular/core';
import { type LineProblem } from './recipients_file';

/** Names the lines of an uploaded file that should be looked at. */
@Component({
  selector: 'ov-line-problems',
  template: `
    <b>{{ problems().length === 1 ? 'One line' : problems().length + ' lines' }} of the file to check:</b>
    <ul class="ov-line-problems" tabindex="0" aria-label="Lines to check">
      @for (problem of problems(); track $index) {
        <li>Line {{ problem.line }}: {{ problem.reason }}</li>
      }
    </ul>
  `,
  styles: `
    :host {
      display: block;
      font-size: 14px;
      line-height: 20px;
    }
    .ov-line-problems {
      max-height: 200px;
      margin: 8px 0 0;
      padding: 0 0 0 20px;
      overflow: auto;
      overflow-wrap: anywhere;
    }
  `,
})
export class LineProblems {
  readonly problems = input.required<readonly LineProblem[]>();
}
