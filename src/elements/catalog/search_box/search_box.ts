import { afterEveryRender, Component, DestroyRef, ElementRef, inject, input, signal, viewChild } from '@angular/core';
import { analytics } from '../../../platform/runtime/facades';
import { Navigation } from '../../../common/host/navigation';
import { MerchantColors } from '../../../common/ui/theme/merchant_colors';
import { SearchBoxInputComponent } from './search_box_input';
import { SearchBoxResultsComponent } from './search_box_results';
import { fullSearchAddress, type SearchPreviewResult } from './search_preview';

const HIDE_AFTER_MS = 300;

/** Suggests while somebody types; Enter searches the shop. */
@Component({
  selector: 'ov-search-box',
  imports: [SearchBoxInputComponent, SearchBoxResultsComponent],
  hostDirectives: [MerchantColors],
  template: `
    <!-- Takes the focus when a click hits nothing that could, so that the list knows that the shopper is still here. -->
    <div class="ov-element ov-search-box" tabindex="-1" (keyup.escape)="hide()" (focusin)="stay($event)" (focusout)="leave($event)">
      <ov-search-box-input (newInput)="searchInput.set($event)" (directSearch)="search($event)" (focusOnResult)="list().focusOnFirst()" />
      <ov-search-box-results
        [searchInput]="searchInput()"
        [merchantId]="merchantId()"
        [shopPage]="shopPage()"
        (onSearchCompleted)="currentSearchResults = { text: searchInput(), rows: $event }"
      />
    </div>
  `,
  styles: `
    :host {
      display: block;
    }
    .ov-search-box {
      position: relative;
    }
    .ov-search-box:focus {
      outline: none;
    }
  `,
})
export class SearchBoxComponent {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly navigation = inject(Navigation);

  readonly merchantId = input('', { transform: text });
  readonly shopPage = input('', { transform: text });

  protected readonly list = viewChild.required(SearchBoxResultsComponent);
  protected readonly searchInput = signal<string | null>(null);
  protected currentSearchResults: { text: string | null; rows: SearchPreviewResult[] } = { text: null, rows: [] };
  #hiding: ReturnType<typeof setTimeout> | undefined;
  /** Has the focus, or had it until it went away. */
  #focused: Element | undefined;

  constructor() {
    inject(DestroyRef).onDestroy(() => clearTimeout(this.#hiding));
    afterEveryRender({ write: () => this.#catchFocus() });
  }

  /** Goes straight to the one product that the text means. */
  protected search(encodedText: string): void {
    const searched = decodeURIComponent(encodedText);
    const { text, rows } = this.currentSearchResults;
    this.hide();
    if (searched) analytics.trackEvent('Products', 'search', searched);
    const products = rows.filter(({ type }) => type === 'product');
    const isAnswer = text === searched && searched !== '';
    const onlyProduct = isAnswer && products.length === 1 ? products[0]!.url : undefined;
    this.navigation.goTo(onlyProduct ?? fullSearchAddress(this.shopPage(), searched));
  }

  protected hide(): void {
    this.searchInput.set(null);
  }

  protected stay({ target }: FocusEvent): void {
    clearTimeout(this.#hiding);
    this.#focused = target as Element;
  }

  protected leave({ relatedTarget }: FocusEvent): void {
    if (this.element.contains(relatedTarget as Node | null)) return;
    clearTimeout(this.#hiding);
    this.#hiding = setTimeout(() => {
      this.#focused = undefined;
      // A click on a row takes the focus away before it follows the row's link.
      this.#hiding = setTimeout(() => this.hide(), HIDE_AFTER_MS);
    });
  }

  /** A button that went away with what it said, such as "Try again", has not left the box. Only some browsers tell that it lost the focus. */
  #catchFocus(): void {
    if (this.#focused?.isConnected === false) this.element.querySelector<HTMLElement>('.ov-search-box')?.focus();
  }
}

function text(value: string | number | null | undefined): string {
  return String(value ?? '');
}
