import { Component, input, output } from '@angular/core';
import { mdiFormatListBulleted, mdiViewGrid } from '@mdi/js';
import { Icon } from '../common/ui/icon/icon';
import { SORT_ORDERS } from '../widget_elements/catalog/search/sort_orders';

/** Over a list of products: their order, and whether they stand as tiles or as a list. */
@Component({
  selector: 'ov-sort-bar',
  imports: [Icon],
  template: `
    <label class="ov-sort-by">
      Sort By
      <select class="ov-sort-choice" (change)="orderChange.emit($any($event.target).value)">
        @for (option of orders; track option.order) {
          <option [value]="option.order" [selected]="option.order === order()">{{ option.label }}</option>
        }
      </select>
    </label>
    @for (style of styles; track style.name) {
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
  protected readonly styles = [
    { name: 'tile', icon: mdiViewGrid },
    { name: 'list', icon: mdiFormatListBulleted },
  ];
}
