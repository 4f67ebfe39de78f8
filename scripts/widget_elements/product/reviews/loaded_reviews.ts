import { DestroyRef, effect, inject, linkedSignal, signal, untracked, type Signal } from '@angular/core';
import { sameId } from '../../../../web_platform/records/same_id';
import { ElementsActionsService } from '../../core/actions/elements_actions_service';
import { ProductModel } from '../../../common/products/product_model';
import { type Id, type ProductRecord } from '../../../../web_platform/records/product_records';

export interface LoadedReviews<Answer> {
  /** The product that the answer is about; one that goes away stays on show. */
  product: Signal<ProductModel | undefined>;
  answer: Signal<Answer | undefined>;
  state: Signal<'settled' | 'loading' | 'failed'>;
  reload(): void;
}

/**
 * Asks for a product's reviews when the component starts and whenever it is given another product. Only the newest
 * question counts. What is on show stays until there is something newer, except under another product's name.
 */
export function loadedReviews<Answer>(
  given: Signal<ProductModel | ProductRecord | undefined>,
  ask: (product: ProductModel) => Promise<Answer>,
): LoadedReviews<Answer> {
  const actions = inject(ElementsActionsService);
  const product = linkedSignal<ProductModel | ProductRecord | undefined, ProductModel | undefined>({
    source: given,
    computation: (record, previous) => (record ? new ProductModel(record) : previous?.value),
  });
  const answer = signal<Answer | undefined>(undefined);
  const state = signal<'settled' | 'loading' | 'failed'>('settled');
  let newest = 0;
  let answeredFor: Id | undefined;

  async function load(): Promise<void> {
    const asked = product();
    const load = ++newest;
    // Reviews belong to a store's product: without either there is nobody to ask.
    const canAsk = asked?.id != null && asked.merchants?.[0]?.merchant_id != null;
    state.set(canAsk ? 'loading' : 'settled');
    if (!canAsk) return;
    try {
      const reviews = await ask(asked);
      if (load !== newest) return;
      answer.set(reviews);
      answeredFor = asked.id;
      state.set('settled');
    } catch (reason) {
      if (load !== newest) return;
      if (!sameId(answeredFor, asked.id)) answer.set(undefined);
      state.set('failed');
      actions.showMessage('Error', reason);
    }
  }

  effect(() => {
    product();
    untracked(() => void load());
  });
  inject(DestroyRef).onDestroy(() => newest++);
  return { product, answer, state, reload: () => void load() };
}
