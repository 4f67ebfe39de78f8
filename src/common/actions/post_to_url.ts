import { API_ERROR } from '../../platform/client/api_response';
import { sarvik } from '../../platform/client/sarvik';
import { withinPatience } from '../../platform/client/within_patience';
import { postAPI } from '../../platform/runtime/resource_storage';
import { Refusal, UNEXPLAINED } from '../api/refusal';
import { format } from '../language_extensions';
import { type ActionContext, type ActionParams, type PostedValue } from './action_table';

/** The request carries the shopper's cookies and the API key, so it goes to a path of our API and nowhere else. */
const API_PATH = /^[\w-]+(?:\/[\w-]+)*(?:\.json)?(?:\?[\w.=&-]*)?$/;
/**
 * What a shopper does himself: content gets one tap, which must not speak for him, change his account or cost him anything. That he
 * comes to an event is what such a tile asks, and he can take it back there.
 */
const SHOPPERS_OWN =
  /\b(?:\w*users?|cart|checkout|payments?|transactions?|wine_clubs|corporate_orders|gifts|product_list|customer_review|rating|notification_center)\b/;

/** Sends a small form of the content to the API. The answer's values go on to the next action of the chain. */
export async function postToURL(params: ActionParams<'postToURL'>, showError: (message: string) => void): Promise<ActionContext> {
  const { endpoint_url, post_data = {}, transform_success = {} } = params;
  const path = endpoint_url.replace(/^\/+/, '');
  if (!API_PATH.test(path) || SHOPPERS_OWN.test(path)) {
    showError(UNEXPLAINED);
    throw new Error(`Content may not post to ${endpoint_url}`);
  }
  const data = Object.entries(post_data).map(([key, source]) => [key, readValue(source)]);
  // A merchant's page has no client of its own.
  const post = sarvik().postJSON ?? postAPI;
  const sent = post(path, Object.fromEntries(data));
  const response = await withinPatience(sent).catch(() => undefined);
  if (response?.result === API_ERROR.success) return { ...params, ...renderTexts(transform_success, { response_data: response.data }) };

  const description = new Refusal(response, UNEXPLAINED).text;
  showError(description);
  return Promise.reject(format('Failed posting the request: {0}', [description]));
}

function readValue({ type, value }: PostedValue): unknown {
  if (type === 'constant') return value;
  return (type === 'selector' && document.querySelector<HTMLInputElement>(String(value))?.value) || '';
}

/** `{{ response_data.coupon.name }}` becomes the value found there. Only the record's own texts are rendered. */
function renderTexts(texts: ActionContext, values: ActionContext): ActionContext {
  const render = (text: string) => text.replace(/\{\{\s*([^{}]*?)\s*\}\}/g, (_, path: string) => String(valueAt(values, path.split('.')) ?? ''));
  return Object.fromEntries(Object.entries(texts).map(([key, text]) => [key, typeof text === 'string' ? render(text) : text]));
}

function valueAt(value: unknown, [key, ...rest]: string[]): unknown {
  if (key === undefined) return value;
  return typeof value === 'object' && value !== null && Object.hasOwn(value, key) ? valueAt(Reflect.get(value, key), rest) : undefined;
}
