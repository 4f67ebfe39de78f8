import { Component, computed, input, output } from '@angular/core';
import { mdiClose } from '@mdi/js';
import { Icon } from '../../../common/ui/icon/icon';
import { type SearchFilter, type SearchFilterValue } from './search_filter';

/** What is filtered by now, each with a way out. */
@Component({
  selector: 'ov-mobile-active-product-filters',
  imports: [Icon],
  template: `
    @if (rows().length) {
      <div class="ov-active-head">
        <b>Active Filters</b>
        <button type="button" class="ov-active-button" aria-label="Clear all filters" (click)="onClearAll.emit()">Clear All</button>
      </div>
      @for (row of rows(); track row.display) {
        <div class="ov-active-row">
          <span
            ><b>{{ row.display }}</b> {{ row.value.display }}</span
          >
          <button type="button" class="ov-active-button" [attr.aria-label]="'Remove ' + row.value.display" (click)="onClearFilter.emit(row.value)">
            <ov-icon [path]="cross" />
          </button>
        </div>
      }
    }
  `,
  styles: `
    :host {
      display: block;
    }
    .ov-active-head,
    .ov-active-row {
      display: flex;
      gap: 12px;
      align-items: center;
      justify-content: space-between;
      min-height: 44px;
    }
    .ov-active-button {
      min-width: 44px;
      min-height: 44px;
      color: var(--ov-action-text);
    }
    .ov-active-button:focus-visible {
      outline: var(--ov-focus, 2px solid var(--ov-action-text));
    }
  `,
})
export class MobileActiveProductFiltersComponent {
  readonly activeFilters = input.required<readonly SearchFilter[]>();
  // the panel's hosts know these names
  readonly onClearFilter = output<SearchFilterValue>();
  readonly onClearAll = output();

  protected readonly cross = mdiClose;
  protected readonly rows = computed(() =>
    this.activeFilters().flatMap(({ display, values }) => {
      const value = values.find(({ active }) => active);
      return value ? [{ display, value }] : [];
    }),
  );
}
