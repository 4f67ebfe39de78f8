import { type ApiAnswer } from '../../../common/api/api_answer';
import { type MaybeId } from '../../../platform/client/api_path';
import { search } from '../product_calls';
import { type SarvikApiService } from '../../../common/api/sarvik_api_service';
import { type ProductRecord } from '../../../platform/records/product_records';

/** Nothing is asked before the page has named both. */
export function requestProduct(
  api: SarvikApiService,
  { productId, merchantId }: { productId?: MaybeId | null; merchantId?: MaybeId | null },
): ApiAnswer<{ products: ProductRecord[] }> | undefined {
  return productId && merchantId ? search(api, [merchantId], [productId], true) : undefined;
}
