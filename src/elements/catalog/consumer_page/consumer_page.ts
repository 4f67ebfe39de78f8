import { Component, computed, effect, ElementRef, inject, input, signal, viewChild, type OnChanges, type SimpleChanges } from '@angular/core';
import { ElementsConfigManager } from '../../../platform/configuration/elements_config_manager';
import { kindWithin } from '../../../common/markup/sanitize_markup';
import { SafeHtmlPipe } from '../../../common/markup/safe_html_pipe';
import { SarvikApiService } from '../../../common/api/sarvik_api_service';
import { ContentLoadingPlaceholderComponent } from '../../../common/ui/content_loading_placeholder';
import { MerchantColors } from '../../../common/ui/theme/merchant_colors';
import { merchants } from '../../../platform/client/calls/merchant_calls';
import { OvElementRenderer } from './ov_element_renderer';

const UNAVAILABLE = '<b>Unable to load page at this time ):</b>';

/** A page that a merchant wrote on the server. It is loaded once, as soon as page and merchant are named together. */
@Component({
  selector: 'ov-consumer-page',
  imports: [ContentLoadingPlaceholderComponent, SafeHtmlPipe],
  hostDirectives: [MerchantColors],
  template: `
    @if (content(); as content) {
      <div #container data-hook="consumer-page-wrap" [innerHTML]="content | safeHtml: markup()"></div>
    } @else {
      <ov-content-loading-placeholder data-hook="consumer-page-loader" [amountOfNodesToRender]="5" />
    }
  `,
  styles: ':host { display: block; }',
})
export class ConsumerPageComponent implements OnChanges {
  private readonly api = inject(SarvikApiService);
  private readonly configManager = inject(ElementsConfigManager);

  readonly pageId = input<string | number | null>();
  readonly merchantId = input<string | number | null>();

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly markup = computed(() => kindWithin(this.host, 'page'));
  protected readonly content = signal<string | undefined>(undefined);
  private readonly container = viewChild<ElementRef<HTMLElement>>('container');
  #hasAsked = false;

  constructor() {
    const renderer = inject(OvElementRenderer);
    effect(() => {
      const container = this.container()?.nativeElement;
      if (container) renderer.render({ container });
    });
  }

  ngOnChanges({ pageId, merchantId }: SimpleChanges<ConsumerPageComponent>): void {
    if (!pageId || !merchantId || this.#hasAsked) return;
    this.#hasAsked = true;
    void this.getPageData();
  }

  async getPageData(): Promise<void> {
    try {
      const { html_container } = await merchants(this.api).getPage(this.merchantId() || this.configManager.currentMerchant?.id, this.pageId() ?? undefined);
      this.content.set(html_container?.html_content || UNAVAILABLE);
    } catch (error) {
      console.error('Error loading html content', error);
      this.content.set(UNAVAILABLE);
    }
  }
}
