import { type ApiAnswer } from '../../../common/api/api_answer';
import { search } from '../product_calls';
import { type SarvikApiService } from '../../../common/api/sarvik_api_service';
import { type ProductRecord, type Id } from '../../../platform/records/product_records';

/** Nothing is asked before the page has named both. */
export function requestProduct(
  api: SarvikApiService,
  { productId, merchantId }: { productId?: Id | undefined | null; merchantId?: Id | undefined | null },
): ApiAnswer<{ products: ProductRecord[] }> | undefined {
  return productId && merchantId ? search(api, [merchantId], [productId], true) : undefined;
}
