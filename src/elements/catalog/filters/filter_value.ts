import { NgTemplateOutlet } from '@angular/common';
import { Component, input, output } from '@angular/core';
import { type SearchFilterValue } from './search_filter';

/** One value to choose: a link where a choice is a new page, else a check box. */
@Component({
  selector: 'ov-filter-value',
  imports: [NgTemplateOutlet],
  template: `
    <ng-template #texts>
      <span class="ov-filter-name">{{ value().display }}</span>
      <span class="ov-filter-count" [attr.aria-label]="value().count + ' items'">({{ value().count }})</span>
    </ng-template>
    @if (address(); as address) {
      <a class="ov-filter-row" [attr.href]="address" [attr.aria-current]="value().active ? 'true' : null">
        <span class="ov-filter-box" [class.ov-is-checked]="value().active"></span>
        <ng-container [ngTemplateOutlet]="texts" />
      </a>
    } @else {
      <label class="ov-filter-row">
        <input type="checkbox" class="ov-filter-box" [class.ov-is-checked]="value().active" [checked]="value().active" (change)="chosen.emit(value())" />
        <ng-container [ngTemplateOutlet]="texts" />
      </label>
    }
  `,
  styleUrl: './filter_value.css',
})
export class FilterValue {
  readonly value = input.required<SearchFilterValue>();
  readonly address = input<string | null>();
  readonly chosen = output<SearchFilterValue>();
}
