import { booleanAttribute, Component, input, output } from '@angular/core';
import { narrowFilterAddress } from './filter_address';
import { FilterValue } from './filter_value';
import { type SearchFilterValue } from './search_filter';

/** All values of one group, on a narrow screen. */
@Component({
  selector: 'ov-mobile-filters-selector',
  imports: [FilterValue],
  template: `
    @for (value of filters(); track value.display) {
      <ov-filter-value [value]="value" [address]="getFilterUrl(value)" (chosen)="notifyFilterSelected.emit($event)" />
    }
  `,
})
export class MobileFiltersSelectorComponent {
  readonly filters = input.required<readonly SearchFilterValue[]>();
  readonly standAlone = input(false, { transform: booleanAttribute });
  readonly notifyFilterSelected = output<SearchFilterValue>();

  protected getFilterUrl(value: SearchFilterValue): string | null {
    return this.standAlone() ? narrowFilterAddress(window.location.href, value) : null;
  }
}
