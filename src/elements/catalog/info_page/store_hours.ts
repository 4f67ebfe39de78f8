import { Component, computed, input } from '@angular/core';
import { hoursRows, type StoreDays } from './store_information';

@Component({
  selector: 'ov-store-hours',
  templateUrl: './store_hours.html',
  styleUrl: './store_hours.css',
})
export class StoreHoursComponent {
  readonly dataSource = input.required<StoreDays>();
  readonly title = input.required<string>();
  protected readonly rows = computed(() => hoursRows(this.dataSource()));
}
