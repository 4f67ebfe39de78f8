import { afterNextRender, Component, computed, effect, ElementRef, inject, input, output } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl } from '@angular/forms';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { mdiInformationOutline } from '@mdi/js';
import { set } from 'date-fns';
import { map } from 'rxjs';
import { FutureDays } from '../../../../common/ordering/choose/future_days';
import { holdOrderWhile } from '../../../../common/ordering/choose/open_forms';
import { serverTime } from '../../../../common/ordering/choose/store_window';
import { type ScheduleWindow } from '../../../../common/texts/schedule_texts';
import { Icon } from '../../../../common/ui/icon/icon';
import { FutureDay } from '../../../../common/ui/time_scheduler/future_day';

const OPENING_HOUR = 10;
const CLOSING_HOUR = 18;

/** Any day of the coming weeks, without a promise of the hour. */
@Component({
  selector: 'ov-future-date-selector',
  imports: [FutureDay, Icon, MatFormFieldModule, MatInput],
  template: `
    <div class="ov-future-fields">
      <ov-future-day data-hook="future-date-selector" [days]="days" [control]="day" (entered)="choose()" />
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
  protected readonly days = new FutureDays();
  protected readonly day = new FormControl<Date | null>(null);
  private readonly isWrong = toSignal(this.day.statusChanges.pipe(map(() => this.day.dirty && this.day.invalid)));
  /** The same day comes anew with each change of the order, and what is typed stays. */
  private readonly chosenTime = computed(() => this.chosen()?.getTime());

  constructor() {
    effect(() => this.day.setValue(this.chosenTime() === undefined ? null : new Date(this.chosenTime()!)));
    holdOrderWhile(() => Boolean(this.isWrong()), `${this.days.rule}, or go back to dates list.`);
    // The link that was pressed is gone.
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterNextRender(() => host.querySelector('button')?.focus());
  }

  protected choose(): void {
    const day = this.day.valid && this.day.value;
    if (!day) return;
    const [start, end] = [OPENING_HOUR, CLOSING_HOUR].map(hours => serverTime(set(day, { hours }), this.offered()));
    this.onDateSelected.emit({ start, end });
  }
}
