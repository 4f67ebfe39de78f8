import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { mdiCamera } from '@mdi/js';
import { type ProductRecord } from '../../platform/records/product_records';
import { TitleCaseFilterPipe } from '../../common/filters/pipes';
import { Icon } from '../../common/ui/icon/icon';
import { ProductSearchResultsComponent } from '../../elements/catalog/search/product_search_results';
import { SHOWN_VIEW } from '../shell/screen_outlet';
import { ProductScanner } from './product_scanner';

/** The scanned bottle is not to be had here; others are. */
@Component({
  selector: 'ov-not-in-stock-screen',
  imports: [Icon, MatButton, ProductSearchResultsComponent, TitleCaseFilterPipe],
  template: `
    <div class="notice">
      <h2>{{ params.product?.name | titleCase }}</h2>
      <p>Is not in stock, sorry about that :(</p>
      <button type="button" matButton="filled" (click)="scanner.scan()"><ov-icon [path]="icon" /> Scan another one</button>
    </div>
    <h3>You might like:</h3>
    <ov-product-search-results [products]="params.otherProducts ?? []" />
  `,
  styles: `
    :host {
      display: block;
      padding: 16px;
    }
    .notice {
      padding: 16px 0 24px;
      border-bottom: 1px solid var(--ov-line);
      text-align: center;
    }
    h2 {
      margin: 0;
      font-size: 22px;
      line-height: 30px;
    }
    h3 {
      margin: 20px 0 12px;
    }
    ov-icon {
      margin-inline-end: 8px;
      vertical-align: middle;
    }
  `,
})
export class NotInStockScreen {
  protected readonly scanner = inject(ProductScanner);
  protected readonly params = inject(SHOWN_VIEW).params as { product?: ProductRecord; otherProducts?: readonly ProductRecord[] };
  protected readonly icon = mdiCamera;
}
