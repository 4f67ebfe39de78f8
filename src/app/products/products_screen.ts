import { Component, inject } from '@angular/core';
import { type Parameters } from '../../common/api/query_string';
import { ProductsBrowser } from '../../modules/products/browser/products_browser';
import { AppConfigService } from '../config/app_config_service';
import { SHOWN_VIEW } from '../shell/screen_outlet';

@Component({
  selector: 'ov-products-screen',
  imports: [ProductsBrowser],
  template: ` <ov-products-browser showNoMoreProducts [merchantId]="store.id" [queryParams]="query" [sectionText]="sectionText" [bannersAmount]="4" /> `,
  styles: `
    :host {
      display: block;
      padding: 12px;
    }
  `,
})
export class ProductsScreen {
  private readonly params = inject(SHOWN_VIEW).params;
  protected readonly store = inject(AppConfigService).store();
  protected readonly query = this.params['queryParams'] as Parameters | undefined;
  protected readonly sectionText = this.params['sectionText'] as string | undefined;
}
