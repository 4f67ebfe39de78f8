import { Component, computed, inject, input } from '@angular/core';
import { convertTodayDate } from '../filters/time_filters';
import { Minutes } from './minutes';
import { StoreHours, type StoreWithHours } from './store_hours';

/** On one line, whether a store is open and until when. */
@Component({
  selector: 'ov-merchant-hours-preview',
  template: `
    @switch (state()) {
      @case ('unknown') {
        <span>Store Hours not available</span>
      }
      @case ('open') {
        <strong class="ov-open-now">Open Now</strong>: <span [innerHTML]="today()"></span>
      }
      @default {
        <strong>Closed</strong>
      }
    }
  `,
  styles: '.ov-open-now { color: var(--ov-success) }',
})
export class MerchantHoursPreview {
  private readonly minutes = inject(Minutes);

  readonly merchant = input<StoreWithHours | null>();

  private readonly hours = computed(() => new StoreHours(this.merchant() ?? {}));
  protected readonly state = computed(() => {
    if (!this.hours().hasStoreHours()) return 'unknown';
    return this.hours().isOpen(this.minutes.now(), 'pick_up') ? 'open' : 'closed';
  });
  protected readonly today = computed(() => convertTodayDate(this.hours().storeHoursFor('pick_up'), true));
}
