import { Component, output } from '@angular/core';
import { mdiFilterVariant } from '@mdi/js';
import { type SearchBreadcrumb, SearchUrlTranslator } from '../../../platform/runtime/search_address';
import { BeautifyKeyPipe } from '../../../common/texts/text_pipes';
import { Icon } from '../../../common/ui/icon/icon';
import { MerchantColors } from '../../../common/ui/theme/merchant_colors';
import { searchAnew } from './result_page';
import { SortMenu } from './sort_menu';
import { ViewTypeSelectorComponent } from './view_type_selector';

/** The line above the results: how the shopper came here, and how the results are ordered and shown. */
@Component({
  selector: 'ov-search-bread-crumbs',
  imports: [BeautifyKeyPipe, Icon, SortMenu, ViewTypeSelectorComponent],
  hostDirectives: [MerchantColors],
  template: `
    <!-- sketch_shelves.ts draws the same before this code is there. -->
    <div role="navigation" class="ov-crumbs" aria-label="Current location">
      <h1 class="ov-crumbs-root"><a class="ov-crumb" href="/">Shop</a></h1>
      @for (step of steps; track $index) {
        <span class="ov-crumbs-separator" aria-hidden="true"> &gt; </span>
        <a class="ov-crumb" [class.ov-is-current]="$last" [attr.aria-current]="$last ? 'page' : null" [attr.href]="step.url">{{ step.title | beautifyKey }}</a>
      }
    </div>
    <div class="ov-crumbs-order"><ov-sort-menu /><ov-view-type-selector /></div>
    <button type="button" class="ov-crumbs-filter" aria-label="Filters" (click)="mobileFilterToggle.emit()"><ov-icon [path]="filterIcon" /></button>
  `,
  styleUrl: './search_breadcrumbs.css',
})
export class SearchBreadCrumbsComponent {
  readonly mobileFilterToggle = output();

  protected readonly filterIcon = mdiFilterVariant;
  protected readonly steps = stepsOf(window.location.href);
}

/** A whole query in one parameter can't be spelled otherwise: its step leads to this page without the filters. */
function stepsOf(page: string): SearchBreadcrumb[] {
  const [first, ...others] = new SearchUrlTranslator(page).translate();
  if (!first) return [];
  const steps = [new URL(page).searchParams.has('products-query') ? { ...first, url: first.baseUrl } : first, ...others];
  return steps.map(step => ({ ...step, url: searchAnew(step.url) }));
}
