import { afterNextRender, Component, ElementRef, inject, input, output } from '@angular/core';
import { provideNativeDateAdapter } from '@angular/material/core';
import { MatDatepickerModule } from '@angular/material/datepicker';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { mdiInformationOutline } from '@mdi/js';
import { addDays, set, startOfToday } from 'date-fns';
import { type ScheduleWindow } from '../../../../common/texts/schedule_texts';
import { Icon } from '../../../../common/ui/icon/icon';
import { serverTime } from '../../../../common/ordering/store_window';
import { FUTURE_DAYS } from '../../../../common/ordering/future_days';

const OPENING_HOUR = 10;
const CLOSING_HOUR = 18;

/** Any day of the coming weeks, without a promise of the hour. */
@Component({
  selector: 'ov-future-date-selector',
  imports: [Icon, MatDatepickerModule, MatFormFieldModule, MatInput],
  providers: [provideNativeDateAdapter()],
  template: `
    <div class="ov-future-fields">
      <mat-form-field appearance="outline" subscriptSizing="dynamic" data-hook="future-date-selector">
        <mat-label>Date</mat-label>
        <input matInput autocomplete="off" [matDatepicker]="calendar" [value]="chosen()" [min]="earliest" [max]="latest" (dateChange)="choose($event.value)" />
        <mat-datepicker-toggle matSuffix [for]="calendar" />
        <mat-datepicker #calendar [startAt]="chosen() ?? earliest" />
      </mat-form-field>
      <mat-form-field appearance="outline" subscriptSizing="dynamic">
        <mat-label>Time</mat-label>
        <input matInput readonly value="10:00" />
      </mat-form-field>
    </div>
    <button type="button" class="ov-future-link" (click)="onGoBack.emit()">Or go back to dates list</button>
    <p class="ov-future-note"><ov-icon [path]="icon" /> Please note: Store &amp; delivery hours may differ when selecting a future date.</p>
  `,
  styleUrls: ['./future_link.css', './future_date_selector.css'],
})
export class FutureDateSelectorComponent {
  /** What was chosen here before. */
  readonly chosen = input<Date | null>(null);
  /** The store's own windows. */
  readonly offered = input<readonly ScheduleWindow[]>([]);
  readonly onDateSelected = output<ScheduleWindow>();
  readonly onGoBack = output();

  protected readonly icon = mdiInformationOutline;
  protected readonly earliest = addDays(startOfToday(), FUTURE_DAYS.earliest);
  protected readonly latest = addDays(startOfToday(), FUTURE_DAYS.latest);

  constructor() {
    // The link that was pressed is gone.
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterNextRender(() => host.querySelector('button')?.focus());
  }

  protected choose(day: Date | null): void {
    if (!day || day < this.earliest || day > this.latest) return;
    const [start, end] = [OPENING_HOUR, CLOSING_HOUR].map(hours => serverTime(set(day, { hours }), this.offered()));
    this.onDateSelected.emit({ start, end });
  }
}
