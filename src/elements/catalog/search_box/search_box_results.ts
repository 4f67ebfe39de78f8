import { Component, computed, effect, ElementRef, inject, input, output, untracked } from '@angular/core';
import { LoadFailed } from '../../../common/loading/load_failed';
import { loaded } from '../../../common/loading/loaded';
import { SarvikApiService } from '../../../common/api/sarvik_api_service';
import { CustomerManager } from '../../../common/customer/customer_manager';
import { oneAfterAnother } from '../../../common/ui/one_after_another';
import { getSearchPreview } from '../catalog_calls';
import { SearchBoxBrandResultComponent } from './search_box_brand_result';
import { SearchBoxKeywordResultComponent } from './search_box_keyword_result';
import { SearchBoxProductResultComponent } from './search_box_product_result';
import { SearchPreviewResultsBuilder, type SearchPreviewResult } from './search_preview';

const ROW = 'a.search-result';
const ROWS_AT_ONCE = 1;

/** What the shop has for the text. An answer shows only under the text that asked for it. */
@Component({
  selector: 'ov-search-box-results',
  imports: [LoadFailed, SearchBoxBrandResultComponent, SearchBoxKeywordResultComponent, SearchBoxProductResultComponent],
  templateUrl: './search_box_results.html',
  styleUrl: './search_box_results.css',
  host: { '(keydown.arrowdown)': 'move($event, 1)', '(keydown.arrowup)': 'move($event, -1)' },
})
export class SearchBoxResultsComponent {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly api = inject(SarvikApiService);
  private readonly customerManager = inject(CustomerManager);

  readonly searchInput = input<string | null>();
  readonly merchantId = input('');
  readonly shopPage = input('');
  // the part of the box that keeps the rows listens to this name
  readonly onSearchCompleted = output<SearchPreviewResult[]>();

  protected readonly preview = loaded({
    for: () => {
      const [text, merchantId, shopPage] = [this.searchInput(), this.merchantId(), this.shopPage()];
      return text ? { text, merchantId, shopPage, entity: this.actingEntity() } : undefined;
    },
    ask: async ({ text, merchantId, shopPage, entity }) => {
      const answer = await getSearchPreview(this.api, merchantId, text, entity);
      return new SearchPreviewResultsBuilder(shopPage, answer).process();
    },
    keepsEarlier: true,
  });
  protected readonly results = computed(() => (this.searchInput() ? this.preview.value() : undefined));
  private readonly drawnRows = oneAfterAnother(() => this.results()?.length ?? 0, ROWS_AT_ONCE);
  protected readonly rowsToDraw = computed(() => this.results()?.slice(0, this.drawnRows()) ?? []);
  protected readonly summary = computed(() => {
    if (this.preview.state() !== 'ready' || !this.results()) return '';
    const count = this.results()!.length;
    return count === 0 ? 'No suggestions' : `${count} suggestion${count > 1 ? 's' : ''}. Use the arrow keys to choose one.`;
  });

  constructor() {
    effect(() => {
      const results = this.preview.state() === 'ready' ? this.results() : undefined;
      if (results) untracked(() => this.onSearchCompleted.emit(results));
    });
  }

  focusOnFirst(): void {
    this.rows()[0]?.focus();
  }

  /** Neither scrolls the page nor reaches it. */
  protected move(key: Event, step: number): void {
    key.preventDefault();
    key.stopPropagation();
    const rows = this.rows();
    const current = rows.findIndex(row => row.parentElement!.contains(document.activeElement));
    rows[(current + step + rows.length) % rows.length]?.focus();
  }

  private rows(): HTMLElement[] {
    return [...this.element.querySelectorAll<HTMLElement>(ROW)];
  }

  private actingEntity(): string | undefined {
    const merchantId = this.customerManager.customer.merchant?.id;
    return merchantId ? `${merchantId}_merchant` : undefined;
  }
}
