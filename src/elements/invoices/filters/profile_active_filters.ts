import { Component, computed, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { mdiClose } from '@mdi/js';
import { Icon } from '../../../common/ui/icon/icon';
import { withOptions, type ProfileFilter, type ProfileFilters } from './profile_filter';

/** What a list is narrowed by, and the way to take it back. */
@Component({
  selector: 'ov-profile-active-filters',
  imports: [Icon, MatButton],
  template: `
    @if (active().length) {
      <div class="ov-active-filters" data-hook="active-filters">
        <span class="ov-active-label">Active filters</span>
        @for (entry of active(); track entry.hook) {
          <span class="ov-active-filter">
            {{ entry.label }}
            <button
              type="button"
              class="ov-active-remove"
              [attr.data-hook]="entry.hook"
              [attr.aria-label]="'Remove ' + entry.label"
              (click)="clear(entry.filterKey, entry.optionKey)"
            >
              <ov-icon [path]="icon" />
            </button>
          </span>
        }
        <button type="button" matButton (click)="clear()">Clear all filters</button>
      </div>
    }
  `,
  styles: `
    .ov-active-filters {
      display: flex;
      flex-wrap: wrap;
      gap: 8px;
      align-items: center;
      padding-top: 12px;
    }
    .ov-active-label {
      color: var(--ov-text-quiet);
      font-size: 14px;
      line-height: 20px;
    }
    .ov-active-filter {
      display: flex;
      align-items: center;
      padding-inline-start: 14px;
      border-radius: 18px;
      background: var(--ov-action-tint);
      color: var(--ov-action-text);
      font-size: 14px;
      line-height: 20px;
    }
    .ov-active-remove {
      display: grid;
      place-items: center;
      width: 36px;
      height: 36px;
      border-radius: 18px;
      font-size: 12px;
    }
    .ov-active-remove:focus-visible {
      outline: 2px solid var(--ov-action-text);
      outline-offset: -2px;
    }
  `,
})
export class ProfileActiveFiltersComponent {
  readonly filters = input<ProfileFilters>([]);
  readonly onFiltersChange = output<ProfileFilter[]>();

  protected readonly icon = mdiClose;
  protected readonly active = computed(() =>
    this.filters().flatMap(filter =>
      filter.options
        .filter(option => option.active)
        .map(option => ({ label: option.label, filterKey: filter.key, optionKey: option.key, hook: `active-filter-${filter.key}-${option.key}` })),
    ),
  );

  protected clear(filterKey?: string, optionKey?: string): void {
    this.onFiltersChange.emit(withOptions(this.filters(), false, filterKey, optionKey));
  }
}
