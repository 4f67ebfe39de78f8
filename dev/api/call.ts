import { API_ERROR, type ApiErrorName } from '../../src/platform/client/api_response.ts';
import { text, type Fields } from './fields.ts';
import { type Session } from './shop/session.ts';
import { type Shop } from './shop/shop.ts';

export interface Call {
  /** The placeholders of the path. */
  params: Readonly<Record<string, string>>;
  /** Query and body together. */
  fields: Fields;
  shop: Shop;
  session: Session;
  /** Whether the browser sent our cookie. */
  hasCookie: boolean;
}

/** Answers the envelope's `data`, or throws a `Refusal`. */
export type Handler = (call: Call) => unknown;

/** "GET merchants/:merchant" or "GET|POST transactions/get_total", without ".json". */
export type Routes = Record<string, Handler>;

/** A failure that the envelope reports, with a text for the shopper. */
export class Refusal extends Error {
  readonly result: number;
  readonly errors: string[] | undefined;

  constructor(reason: ApiErrorName, description: string, errors?: string[]) {
    super(description);
    this.result = API_ERROR[reason];
    this.errors = errors;
  }
}

export function found<Thing>(thing: Thing | undefined, what: string): Thing {
  if (thing === undefined) throw new Refusal('mongoDocumentNotFoundError', `We could not find this ${what}.`);
  return thing;
}

/** Browsers send a request again by themselves when the line breaks. Its guid tells that it is the same order. */
export function oncePerRequest(placeOrder: Handler): Handler {
  return call => {
    const guid = text(call.fields['ov_request_guid']);
    const { answeredOrders } = call.shop;
    if (answeredOrders.has(guid)) return answeredOrders.get(guid);
    const answer = placeOrder(call);
    if (guid) answeredOrders.set(guid, answer);
    return answer;
  };
}
