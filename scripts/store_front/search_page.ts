import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, type ElementRef, inject, linkedSignal, signal, viewChild } from '@angular/core';
import { mdiFormatListBulleted } from '@mdi/js';
import { isMainWindow } from '../../web_platform/runtime/browser_checks';
import { callRemote } from '../../web_platform/runtime/remote_calls';
import { type SearchQuery } from '../../web_platform/runtime/search_address';
import { type PathEntry } from '../../web_platform/runtime/widget_address';
import { SafeHtmlPipe } from '../common/markup/safe_html_pipe';
import { SarvikApiService } from '../common/api/sarvik_api_service';
import { LoadMore } from '../common/lists/load_more';
import { PagedList } from '../common/lists/paged_list';
import { titleCaseFilter } from '../common/filters/text_filters';
import { Icon } from '../common/ui/icon/icon';
import { Viewport } from '../common/ui/viewport';
import { BaseWidgetController } from '../common/widget/base_widget_controller';
import { type FilterChange } from '../widget_elements/catalog/filters/search_filter';
import { ProductsFilterContainerComponent } from '../widget_elements/catalog/filters/products_filter_container';
import { ProductSearchResultsComponent } from '../widget_elements/catalog/search/product_search_results';
import { type SearchResults } from '../widget_elements/catalog/search/result_page';
import { type ProductRecord } from '../../web_platform/records/product_records';
import { SortBar } from './sort_bar';
import { StoreFrontHeader } from './store_front_header';
import { StoreFrontNavigation } from './store_front_navigation';

const PAGE_SIZE = 20;
const NARROW_UP_TO_PX = 768;
const isProperty = (member: string) => member.startsWith('additional_properties');

/** What a search has found, with its filters beside it; in a narrow window they lie over the page. */
@Component({
  selector: 'ov-shop-search-page',
  imports: [Icon, LoadMore, NgTemplateOutlet, ProductSearchResultsComponent, ProductsFilterContainerComponent, SafeHtmlPipe, SortBar, StoreFrontHeader],
  templateUrl: './search_page.html',
  styleUrl: './search_page.css',
})
export class SearchPage {
  private readonly api = inject(SarvikApiService);
  private readonly widget = inject<BaseWidgetController<'StoreFront'>>(BaseWidgetController);
  private readonly viewport = inject(Viewport);
  protected readonly navigation = inject(StoreFrontNavigation);

  protected readonly emptyIcon = mdiFormatListBulleted;
  /** As text, so that only another search is one. */
  private readonly asked = computed(() => JSON.stringify({ merchant_id: this.navigation.merchantId(), ...this.navigation.query() }));
  protected readonly filterQuery = computed(() => ({ ...(JSON.parse(this.asked()) as SearchQuery), include_price_range: true }));
  private readonly firstAnswer = linkedSignal<string, SearchResults | undefined>({ source: this.asked, computation: () => undefined });
  protected readonly banners = computed(() => this.firstAnswer()?.promo_banners);
  protected readonly brand = computed(() => this.firstAnswer()?.brand);
  protected readonly list = computed(() => this.listOf(this.asked()));

  protected readonly order = computed(() => String(this.navigation.query()['order'] ?? ''));
  protected readonly isList = computed(() => this.navigation.style() === 'list');

  protected readonly showFilters = computed(() => this.widget.baseWidgetInitialized() && !!this.widget.getWidgetParam('show_search_filters'));
  protected readonly isNarrow = computed(() => this.viewport.width() <= NARROW_UP_TO_PX);
  private readonly sheet = viewChild<ElementRef<HTMLDialogElement>>('sheet');
  /** Nothing is asked for a panel that nobody has opened. */
  protected readonly hasOpenedSheet = signal(false);

  constructor() {
    const title = this.navigation
      .path()
      .map(step => titleCaseFilter(step.title))
      .join(isMainWindow() ? ' > ' : ' - ');
    if (title) void callRemote('StroeFront_setTitle', title, isMainWindow());
  }

  private listOf(asked: string): PagedList<ProductRecord> {
    const query = JSON.parse(asked) as SearchQuery;
    const list = new PagedList<ProductRecord>(PAGE_SIZE, async (skip, limit) => {
      const answer = await this.api.getJSON<SearchResults>('products/search.json', { ...query, new_style: true, skip, limit });
      if (skip === 0 && asked === this.asked()) this.firstAnswer.set(answer);
      return { items: answer.products ?? [] };
    });
    return list;
  }

  protected readonly toggleFilters = (): void => {
    const sheet = this.sheet()?.nativeElement;
    if (!sheet) return;
    this.hasOpenedSheet.set(true);
    if (sheet.open) sheet.close();
    else sheet.showModal();
  };

  protected readonly paramsChanged = (params: SearchQuery, change: FilterChange): void => {
    const { include_price_range: _range, merchant_id: _merchant, ...query } = params;
    const path = this.navigation.path().filter(({ id }) => id !== change.id);
    if (change.type === 'filter-added') path.push({ title: change.title, query, id: change.id, filter: true });
    this.search(query, path);
  };

  protected readonly clearFilters = (): void => {
    const rest = Object.fromEntries(Object.entries(this.navigation.query()).filter(([member]) => !isProperty(member)));
    this.search(
      rest,
      this.navigation.path().filter(({ filter }) => !filter),
    );
  };

  protected sort(order: string): void {
    const { order: _before, ...query } = this.navigation.query();
    this.search(order ? { ...query, order } : query, this.navigation.path());
  }

  private search(query: SearchQuery, path: PathEntry[]): void {
    this.navigation.toSearch(query, String(query['text'] ?? ''), path);
  }
}
