import { type ApiResponse, API_ERROR } from './api_response';
import type { PendingRequest } from './transport';

/** Settles with the envelope, whatever its `result`; fails only when the request itself does. */
export type ApiResult<Data = unknown> = PendingRequest<ApiResponse<Data>>;

/** A read that a framed page takes from the page-wide cache, which answers null when its request failed. */
export type CachedApiResult<Data = unknown> = PendingRequest<ApiResponse<Data> | null>;

/** A list that is read page by page. Nothing is sent before `on()`, and each `on()` sends anew. */
export interface PagedRequest<Data = unknown> {
  skip(count: number): PagedRequest<Data>;
  limit(count: number): PagedRequest<Data>;
  /** A field and a direction: "name ASC". */
  order(order: string): PagedRequest<Data>;
  on(): ApiResult<Data>;
}

/** How the endpoint families reach the server. */
export interface JSONRequests {
  getJSON<Data>(url: string, data?: object, bypass_key?: boolean): ApiResult<Data>;
  postJSON<Data>(url: string, data?: object, bypass_key?: boolean): ApiResult<Data>;
  deleteJSON<Data>(url: string, data?: object, bypass_key?: boolean): ApiResult<Data>;
  SkippableMethod<Data>(url: string): (params?: object | null) => PagedRequest<Data>;
}

export type DoJSON = (method: string, url: string, data?: Record<string, unknown>, bypass_key?: boolean) => ApiResult;

/** `client._doJSON` is looked up at each call, because the runtime replaces it. */
export function jsonRequests(client: { _doJSON: DoJSON }): JSONRequests {
  const send =
    (method: string) =>
    <Data>(url: string, data?: object, bypass_key?: boolean) =>
      client._doJSON(method, url, data as Record<string, unknown>, bypass_key) as ApiResult<Data>;
  const getJSON = send('GET');

  return {
    getJSON,
    postJSON: send('POST'),
    deleteJSON: send('DELETE'),
    SkippableMethod:
      <Data>(url: string) =>
      (params?: object | null) =>
        paged(query => getJSON<Data>(url, query), params),
  };
}

/** Asks with the caller's own record, which learns of each setting. */
export function paged<Data>(ask: (params: object) => ApiResult<Data>, record?: object | null): PagedRequest<Data> {
  const params = record ?? {};
  const setting = (field: string) => (value: unknown) => {
    Object.assign(params, { [field]: value });
    return page;
  };
  const page: PagedRequest<Data> = { skip: setting('skip'), limit: setting('limit'), order: setting('order'), on: () => ask(params) };
  return page;
}

/** The payload of a successful answer; any other fails with what `failure` takes from it, by default the server's text. */
export async function dataOf<Data>(pending: ApiResult<Data>, failure: (response: ApiResponse) => unknown = response => response.description): Promise<Data> {
  const response = await pending;
  return response.result === API_ERROR.success ? (response.data as Data) : Promise.reject(failure(response));
}

/** Leaves out the fields that hold nothing. */
export function given(fields: Record<string, unknown>): Record<string, unknown> {
  return Object.fromEntries(Object.entries(fields).filter(([, value]) => value));
}
