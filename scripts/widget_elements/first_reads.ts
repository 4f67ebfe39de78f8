import { orderHistory } from './account/order_history_calls';
import { type MaybeId } from './core/api/api_path';
import { type SarvikApiService } from './core/api/sarvik_api_service';
import { merchants } from './core/merchants/merchant_calls';
import { whenPlatformIsReady } from '../../web_platform/runtime/platform_ready';
import { sarvikApi } from './core/application/window_services';
import { type ElementKey } from './element_interfaces';
import { forms } from './forms/form_calls';
import { requestProduct } from './product/element/request_product';

type Inputs = Readonly<Record<string, unknown>>;

/**
 * What an element asks the server first. The question leaves as soon as the platform can take it, while the element's
 * code is still on its way; its component then makes the same call and is given that answer.
 */
const FIRST_READS: Partial<Record<ElementKey, (api: SarvikApiService, inputs: Inputs) => unknown>> = {
  product: requestProduct,
  form: (api, { formId }) => formId && forms(api).getForm(formId as MaybeId),
  checkout: (api, { merchantId }) => merchantId && merchants(api).getMerchant(merchantId as MaybeId),
  'checkout-confirmation': (api, { merchantId, orderId }) =>
    merchantId && orderId && orderHistory(api).fetchOrder({ id: merchantId as MaybeId, type: 'merchant' }, orderId as MaybeId),
};

/** Resolves when the question has left, at once for an element without one. */
export async function makeFirstRead(key: ElementKey, inputs: ReadonlyMap<string, unknown>): Promise<void> {
  const read = FIRST_READS[key];
  if (!read) return;
  await new Promise<void>(resolve => whenPlatformIsReady(resolve));
  sarvikApi().askEarly(api => read(api, Object.fromEntries(inputs)));
  // Starting the framework takes long. An inner frame that shares this page's thread sends the question first.
  await new Promise(resolve => setTimeout(resolve));
}
