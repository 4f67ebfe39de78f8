import { Component, computed, inject, input, output } from '@angular/core';
import { mdiFormatListBulleted, mdiViewGrid } from '@mdi/js';
import { analytics } from '../../platform/runtime/facades';
import { CONFIG_MANAGER } from '../../common/services/page_services';
import { Icon } from '../../common/ui/icon/icon';
import { SORT_ORDERS } from '../../elements/catalog/search/sort_orders';

const STYLES = [
  { name: 'tile', icon: mdiViewGrid },
  { name: 'list', icon: mdiFormatListBulleted },
];

/** The bar over a list of products: their order, and whether they stand as tiles or as a list. */
@Component({
  selector: 'ov-sort-bar',
  imports: [Icon],
  template: `
    <!-- sketch_store_front.ts draws the same before this code is there. -->
    <label class="ov-sort-by">
      Sort By
      <select class="ov-control" (change)="sort($any($event.target).value)">
        @for (option of orders; track option.order) {
          <option [value]="option.order" [selected]="option.order === order()">{{ option.label }}</option>
        }
      </select>
    </label>
    @for (style of styles(); track style.name) {
      <button
        type="button"
        class="ov-sort-style"
        [attr.aria-label]="'Display items as ' + style.name"
        [attr.aria-pressed]="(style.name === 'list') === isList()"
        (click)="styleChange.emit(style.name)"
      >
        <ov-icon [path]="style.icon" />
      </button>
    }
  `,
  styleUrl: './sort_bar.css',
})
export class SortBar {
  readonly order = input('');
  readonly isList = input(false);
  readonly orderChange = output<string>();
  readonly styleChange = output<string>();

  protected readonly orders = SORT_ORDERS;
  private readonly config = inject(CONFIG_MANAGER);
  /** A distributor's products stand as tiles only. */
  protected readonly styles = computed(() => (this.config.actualEntity?.type === 'distributor' ? STYLES.slice(0, 1) : STYLES));

  protected sort(order: string): void {
    analytics.trackEvent('StoreProductsBrowser', 'sortParamChanged', order);
    this.orderChange.emit(order);
  }
}
