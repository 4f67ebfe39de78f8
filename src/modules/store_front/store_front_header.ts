import { booleanAttribute, Component, inject, input, output } from '@angular/core';
import { mdiFilterVariant } from '@mdi/js';
import { TitleCaseFilterPipe } from '../../common/filters/pipes';
import { Icon } from '../../common/ui/icon/icon';
import { BaseWidgetController } from '../../common/widget/base_widget_controller';
import { StoreFrontNavigation } from './store_front_navigation';
import { StoreFrontSearch } from './store_front_search';

/** The head of every screen of the shop: the search, and the way by which the shopper came. */
@Component({
  selector: 'ov-store-front-header',
  imports: [Icon, StoreFrontSearch, TitleCaseFilterPipe],
  template: `
    <!-- sketch_store_front.ts draws the same before this code is there. -->
    @if (showsSearchBox()) {
      <ov-store-front-search class="ov-head-search" />
    }
    <div class="ov-head-way">
      @if (currentNavTitle() || navigation.path().length) {
        <div role="navigation" class="ov-head-path" aria-label="Current location">
          <button type="button" class="ov-head-step" (click)="navigation.toContainer()">Shop</button>
          @for (step of navigation.path(); track $index) {
            <span class="ov-head-separator" aria-hidden="true">&gt;</span>
            <button type="button" class="ov-head-step" [attr.aria-current]="$last && !currentNavTitle() ? 'page' : null" (click)="navigation.toStep(step)">
              {{ step.title | titleCase }}
            </button>
          }
          @if (currentNavTitle(); as title) {
            <span class="ov-head-separator" aria-hidden="true">&gt;</span>
            <span class="ov-head-step" aria-current="page">{{ title | titleCase }}</span>
          }
        </div>
        @if (showFilter()) {
          <button type="button" class="ov-head-filter" aria-label="Filters" (click)="toggleFilter.emit()"><ov-icon [path]="filterIcon" /></button>
        }
      } @else if (shouldShowHeader()) {
        <h1 class="ov-head-title">Shop</h1>
      }
      @if (showExploreAll()) {
        <button type="button" class="ov-head-all" (click)="navigation.toAllProducts()">Explore All</button>
      }
    </div>
  `,
  styleUrl: './store_front_header.css',
})
export class StoreFrontHeader {
  private readonly widget = inject<BaseWidgetController<'StoreFront'>>(BaseWidgetController);
  protected readonly navigation = inject(StoreFrontNavigation);

  /** Ends the path: the product on show. */
  readonly currentNavTitle = input<string>();
  readonly showExploreAll = input(false, { transform: booleanAttribute });
  readonly shouldShowHeader = input(false, { transform: booleanAttribute });
  readonly showFilter = input(false, { transform: booleanAttribute });
  readonly toggleFilter = output();

  protected readonly filterIcon = mdiFilterVariant;
  protected readonly showsSearchBox = () => this.widget.baseWidgetInitialized() && !!this.widget.getWidgetParam('show_search_box');
}
