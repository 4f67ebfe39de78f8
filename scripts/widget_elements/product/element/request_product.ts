import { type ApiAnswer } from '../../core/api/api_answer';
import { type MaybeId } from '../../core/api/api_path';
import { search } from '../product_calls';
import { type SarvikApiService } from '../../core/api/sarvik_api_service';
import { type ProductRecord } from '../../../../web_platform/records/product_records';

/** Nothing is asked before the page has named both. */
export function requestProduct(
  api: SarvikApiService,
  { productId, merchantId }: { productId?: MaybeId | null; merchantId?: MaybeId | null },
): ApiAnswer<{ products: ProductRecord[] }> | undefined {
  return productId && merchantId ? search(api, [merchantId], [productId], true) : undefined;
}
