import { Component, computed, input, output } from '@angular/core';
import { withOptions, type ProfileFilter, type ProfileFilters } from './profile_filter';

/** All options of all filters, to be ticked. */
@Component({
  selector: 'ov-profile-filters',
  template: `
    <p class="ov-filters-title">Filter by...</p>
    @for (filter of shown(); track filter.key) {
      <div class="ov-filter-group" role="group" [attr.aria-label]="filter.label">
        <label class="ov-check ov-filter">
          <input
            #all
            type="checkbox"
            class="ov-check-box"
            [attr.data-hook]="'filter-' + filter.key"
            [checked]="filter.isAllActive"
            [indeterminate]="filter.isSomeActive"
            (change)="set(all.checked, filter.key)"
          />
          {{ filter.label }}
        </label>
        @for (option of filter.options; track option.key) {
          <label class="ov-check ov-filter-option">
            <input
              #one
              type="checkbox"
              class="ov-check-box"
              [attr.data-hook]="'filter-' + filter.key + '-' + option.key"
              [checked]="option.active"
              (change)="set(one.checked, filter.key, option.key)"
            />
            {{ option.label }}
          </label>
        }
      </div>
    }
  `,
  styleUrls: ['./check_box.css', './profile_filters.css'],
})
export class ProfileFiltersComponent {
  readonly filters = input<ProfileFilters>([]);
  readonly onFiltersChange = output<ProfileFilter[]>();

  protected readonly shown = computed(() =>
    this.filters().map(filter => {
      const isAllActive = filter.options.every(({ active }) => active);
      return { ...filter, isAllActive, isSomeActive: !isAllActive && filter.options.some(({ active }) => active) };
    }),
  );

  protected set(active: boolean, filterKey: string, optionKey?: string): void {
    this.onFiltersChange.emit(withOptions(this.filters(), active, filterKey, optionKey));
  }
}
