import { Component, input, output } from '@angular/core';
import { type ScheduleWindow } from '../../../../common/texts/schedule_texts';
import { ScheduleDayPipe, ScheduleTimePipe } from '../../../../common/texts/schedule_pipes';
import { type OfferedWindow } from '../../../../common/ordering/choose/store_window';

/** The windows of one day to choose from. */
@Component({
  selector: 'ov-delivery-times-row',
  imports: [ScheduleDayPipe, ScheduleTimePipe],
  template: `
    <h5 class="delivery-window-header top-line ov-primary-alt-color">{{ deliveryWindow()[0]?.window | scheduleDay }}</h5>
    @for (offered of deliveryWindow(); track $index) {
      <div data-hook="delivery-window">
        <button type="button" class="ov-window row-decoration" (click)="onWindowSelected.emit(offered.offer)">
          <span data-hook="delivery-window-row-start">{{ offered.window | scheduleDay: true }}</span>
          <span data-hook="delivery-window-row-end">{{ offered.window | scheduleTime }}</span>
        </button>
      </div>
    }
  `,
  styleUrl: './delivery_times_row.css',
})
export class DeliveryTimesRowComponent {
  readonly deliveryWindow = input.required<readonly OfferedWindow[]>();
  readonly onWindowSelected = output<ScheduleWindow>();
}
