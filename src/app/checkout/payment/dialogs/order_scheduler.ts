import { Component, computed, ElementRef, inject, input, output, signal } from '@angular/core';
import { addHours } from 'date-fns';
import { scheduleTimeFilter } from '../../../../common/filters/time_filters';
import { isSameWindow, serverTime, windowsByDay, type OfferedWindow } from '../../../../common/ordering/choose/store_window';
import { scheduleDay, type ScheduleWindow } from '../../../../common/texts/schedule_texts';
import { TimeSchedulerComponent } from '../../../../common/ui/time_scheduler/time_scheduler';

/** The times at which the store delivers, or has an order ready, day by day; on request a day further ahead. */
@Component({
  selector: 'ov-order-scheduler',
  imports: [TimeSchedulerComponent],
  templateUrl: './order_scheduler.html',
  styleUrls: ['../../../../common/forms/form.css', '../payment_rows.css', './order_scheduler.css'],
})
export class OrderScheduler {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  readonly windows = input.required<readonly ScheduleWindow[]>();
  readonly chosen = input<ScheduleWindow>();
  readonly allowsFutureOrders = input(false);
  /** The chosen window, as the store has offered it. */
  readonly closed = output<ScheduleWindow>();

  protected readonly showsCalendar = signal(false);
  protected readonly days = computed(() =>
    windowsByDay(this.windows()).map(day => ({
      title: scheduleDay(day[0]!.window),
      times: day.map(({ offer, window }: OfferedWindow) => ({
        offer,
        day: scheduleDay(window, true),
        time: scheduleTimeFilter(window, 'delivery'),
        isChosen: isSameWindow(offer, this.chosen()),
      })),
    })),
  );

  protected toggleCalendar(): void {
    this.showsCalendar.update(isShown => !isShown);
    this.element.closest('.ov-modal-content')?.scrollTo({ top: 0 });
  }

  protected readonly takeFutureTime = (time: Date): void => {
    this.closed.emit({ start: serverTime(time, this.windows()), end: serverTime(addHours(time, 1), this.windows()) });
  };
}
