import { Component, computed, inject, input } from '@angular/core';
import { products } from '../../platform/client/calls/product_calls';
import { type Id, type ProductRecord } from '../../platform/records/product_records';
import { ifAny } from '../../common/api/refusal';
import { SarvikApiService } from '../../common/api/sarvik_api_service';
import { LoadFailed } from '../../common/loading/load_failed';
import { loaded } from '../../common/loading/loaded';
import { Spinner } from '../../common/ui/spinner';
import { ContainerComponent } from '../../elements/catalog/containers/container';
import { productsByStore } from './products_by_store';

const MOST_PRODUCTS = 5;

/** What the stores of a chain have of something, store by store. A bottle leads to the store that has it. */
@Component({
  selector: 'ov-chain-products',
  imports: [ContainerComponent, LoadFailed, Spinner],
  template: `
    @if (found.state() === 'idle') {
      <p>What can we get for you?</p>
    } @else if (found.state() === 'loading') {
      <ov-spinner />
    } @else if (found.value()?.containers?.length) {
      <ov-container [container]="found.value()" />
    } @else if (found.state() === 'ready') {
      <p role="status">No matching products :(</p>
    }
    <ov-load-failed [of]="found">The stores could not be asked.</ov-load-failed>
  `,
  styles: `
    :host {
      display: block;
    }
    p {
      margin: 48px 0;
      color: var(--ov-action-text);
      font-weight: 700;
      text-align: center;
    }
    ov-spinner {
      display: block;
      width: max-content;
      margin: 48px auto;
      font-size: 32px;
    }
  `,
})
export class ChainProducts {
  private readonly api = inject(SarvikApiService);

  readonly merchantIds = input.required<readonly Id[]>();
  readonly query = input('');

  private readonly question = computed(() => {
    const [text, merchant_ids] = [this.query(), this.merchantIds()];
    return text.trim() && merchant_ids.length ? { text, merchant_ids } : undefined;
  });
  protected readonly found = loaded({
    for: this.question,
    ask: async question => {
      const answer = await ifAny(products(this.api).search<{ products?: { product: ProductRecord }[] }>({ ...question, limit: MOST_PRODUCTS }, true));
      return productsByStore(
        (answer?.products ?? []).map(({ product }) => product),
        question.text,
      );
    },
  });
}
