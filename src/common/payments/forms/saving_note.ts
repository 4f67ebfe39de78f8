import { Component, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { takesLong } from '../../loading/takes_long';

/** Most gateways answer within two seconds. */
const PATIENCE_MS = 5000;

/** Says that a payment method is being saved. One that takes long can be given up. */
@Component({
  selector: 'ov-saving-note',
  imports: [MatButton, MatProgressSpinner],
  template: `
    @if (isSaving()) {
      <p class="ov-note">
        <mat-spinner diameter="20" />
        <span>{{ takesLong() ? 'This takes longer than usual.' : 'Saving…' }}</span>
        @if (takesLong()) {
          <button type="button" matButton data-hook="stop-waiting" (click)="givenUp.emit()">Stop waiting</button>
        }
      </p>
    }
  `,
  // Screen readers tell what comes into a place that they know.
  host: { role: 'status' },
  styles: `
    :host {
      display: contents;
    }
    .ov-note {
      display: flex;
      flex-wrap: wrap;
      gap: 4px 12px;
      align-items: center;
      min-height: 40px;
      margin: 0;
      font-size: 14px;
      line-height: 20px;
    }
  `,
})
export class SavingNote {
  readonly isSaving = input.required<boolean>();
  readonly givenUp = output();

  protected readonly takesLong = takesLong(this.isSaving, PATIENCE_MS);
}
