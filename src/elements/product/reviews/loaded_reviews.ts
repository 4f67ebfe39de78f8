import { inject, linkedSignal, type Signal } from '@angular/core';
import { type Id, type ProductRecord } from '../../../platform/records/product_records';
import { loaded, type Loaded } from '../../../common/loading/loaded';
import { ProductModel } from '../../../common/products/product_model';
import { ElementsActionsService } from '../../../common/actions/elements_actions_service';

export interface LoadedReviews<Answer> extends Loaded<Answer> {
  /** The product that the answer is about; one that goes away stays on show. */
  product: Signal<ProductModel | undefined>;
}

interface ReviewedProduct {
  id: Id;
  seller: Id;
  currentOptionId?: Id;
}

/** A product's reviews. They belong to a store's product: without either there is nobody to ask. */
export function loadedReviews<Answer>(
  given: Signal<ProductModel | ProductRecord | undefined>,
  ask: (reviewed: ReviewedProduct) => Promise<Answer>,
): LoadedReviews<Answer> {
  const actions = inject(ElementsActionsService);
  const product = linkedSignal<ProductModel | ProductRecord | undefined, ProductModel | undefined>({
    source: given,
    computation: (record, previous) => (record ? new ProductModel(record) : previous?.value),
  });
  const reviews = loaded({
    for: () => {
      const { id, currentOptionId, merchants } = product() ?? {};
      const seller = merchants?.[0]?.merchant_id;
      return id != null && seller != null ? { id, seller, currentOptionId } : undefined;
    },
    ask: async (reviewed, signal) => {
      try {
        return await ask(reviewed);
      } catch (reason) {
        if (!signal.aborted) actions.showMessage('Error', reason);
        throw reason;
      }
    },
  });
  return { ...reviews, product };
}
