import { afterNextRender, Component, computed, ElementRef, inject, Injector, input, signal } from '@angular/core';
import { mdiChevronDown } from '@mdi/js';
import { scheduleDay, scheduleTime, type ScheduleWindow } from '../../../../common/texts/schedule_texts';
import { ScheduleDayPipe, ScheduleTimePipe } from '../../../../common/texts/schedule_pipes';
import { ContentLoadingPlaceholderComponent } from '../../../../common/ui/content_loading_placeholder';
import { Icon } from '../../../../common/ui/icon/icon';
import { VisibleName } from '../../../../common/ui/visible_name';
import { LoadFailed } from '../../../../common/loading/load_failed';
import { type Loaded } from '../../../../common/loading/loaded';
import { CheckoutStepComponent, markup } from '../../step';
import { OrderNotesComponent } from '../notes/order_notes';
import { DeliveryTimesRowComponent } from './delivery_times_row';
import { FutureDateSelectorComponent } from './future_date_selector';
import { holdOrderWhile } from '../../../../common/ordering/choose/open_forms';
import { isSameWindow, storeWindow, TIME_IS_GONE, windowsByDay } from '../../../../common/ordering/choose/store_window';

/** When the order is brought, or picked up. */
@Component({
  selector: 'ov-delivery-times',
  imports: [
    ContentLoadingPlaceholderComponent,
    DeliveryTimesRowComponent,
    FutureDateSelectorComponent,
    Icon,
    LoadFailed,
    OrderNotesComponent,
    ScheduleDayPipe,
    ScheduleTimePipe,
    VisibleName,
  ],
  templateUrl: './delivery_times.html',
  styleUrls: ['../../choice/current_choice.css', './future_link.css', './delivery_times.css'],
})
export class DeliveryTimesComponent extends CheckoutStepComponent {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  readonly options = input.required<readonly ScheduleWindow[]>();
  readonly load = input<Pick<Loaded<unknown>, 'state' | 'reload'>>();
  readonly windowSelected = input.required<(window: ScheduleWindow, advance?: boolean) => void>();
  readonly notesAdded = input.required<(note: string) => void>();

  protected readonly icon = mdiChevronDown;
  private readonly isPickup = computed(() => this.checkoutData().offer_type === 'pick_up');
  private readonly chosen = computed(() => (this.isPickup() ? this.checkoutData().pickup_dates : this.checkoutData().delivery_times));
  protected readonly currentWindow = computed(() => storeWindow(this.chosen()));
  protected readonly deliveryTimes = computed(() => windowsByDay(this.options()));

  private readonly isChoosing = signal(false);
  protected readonly shouldShowWindows = computed(() => this.isChoosing() || !this.currentWindow());
  protected readonly futureDateSelector = signal(false);
  /** The chosen day, if it is none of those offered. */
  protected readonly futureDate = computed(() => {
    const window = this.currentWindow();
    return typeof window === 'object' && !this.options().some(offer => isSameWindow(offer, this.chosen())) ? window.start : null;
  });

  override readonly hasValue = computed(() => Boolean(this.currentWindow()));
  protected readonly isAskedAgain = computed(() => this.chosen() === null);
  protected readonly whyAskedAgain = `${TIME_IS_GONE} Please choose another one.`;
  override readonly title = computed(() => {
    const window = this.currentWindow();
    if (!window) return `Schedule <b>${this.isPickup() ? 'Pickup' : 'Delivery'}</b>`;
    return markup`${this.isPickup() ? 'Available for pickup' : 'Will be delivered'} <b>${scheduleDay(window)} (${scheduleTime(window)})</b>`;
  });

  constructor() {
    super();
    holdOrderWhile(this.isAskedAgain, this.whyAskedAgain);
  }

  protected toggleSelector(): void {
    this.isChoosing.set(true);
    this.focusFirstChoice();
  }

  protected closeCalendar(): void {
    this.futureDateSelector.set(false);
    this.focusFirstChoice();
  }

  /** The pressed button goes, and the focus with it. */
  private focusFirstChoice(): void {
    afterNextRender(() => this.host.querySelector('button')?.focus(), { injector: this.injector });
  }

  protected onWindowSelected(window: ScheduleWindow): void {
    this.windowSelected()(window, true);
    this.isChoosing.set(false);
  }

  protected futureDateSelected(window: ScheduleWindow): void {
    this.windowSelected()(window, false);
    this.isChoosing.set(false);
  }
}
