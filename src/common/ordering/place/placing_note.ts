import { Component, input } from '@angular/core';
import { takesLong } from '../../loading/takes_long';

/** Most banks answer sooner. */
const PATIENCE_MS = 8000;

/** A word to those who wait for their order to be placed. */
@Component({
  selector: 'ov-placing-note',
  template: `
    @if (isPlacing()) {
      <p class="ov-placing">{{ search() ?? (takesLong() ? 'This takes longer than usual. Please stay on this page.' : (text() ?? 'Placing your order…')) }}</p>
    }
  `,
  // Screen readers tell what comes into a place that they know.
  host: { role: 'status' },
  styles: `
    :host {
      display: contents;
    }
    .ov-placing {
      margin: 0;
      font-size: 14px;
      text-align: center;
    }
  `,
})
export class PlacingNote {
  readonly isPlacing = input.required<boolean>();
  readonly text = input<string>();
  /** An order is looked for, see `Placing`. */
  readonly search = input<string>();

  protected readonly takesLong = takesLong(this.isPlacing, PATIENCE_MS);
}
