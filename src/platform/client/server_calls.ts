import type { ApiResult, JSONRequests } from './json_requests';
import type { Method } from './request_envelope';

/**
 * What an answer of the server is to whoever asks. `Sarvik` hands over the whole envelope, refusals included. Screens get its
 * data and fail with a refusal; their kind is declared beside `ApiCalls`.
 */
export interface Answers<Data> {
  envelope: ApiResult<Data>;
}

export type AnswerKind = keyof Answers<unknown>;

/**
 * The way to the server. An endpoint is written once, as a function of it, for `Sarvik` and for screens:
 *
 *     export function wineClubs<Kind extends AnswerKind>(api: ServerCalls<Kind>) {
 *       return { getWineClubs: (merchantId: Id) => api.getJSON<WineClubRecord[]>(apiPath`wine_clubs/${merchantId}.json`) };
 *     }
 */
export interface ServerCalls<Kind extends AnswerKind> {
  /** Tells the compiler which kind it is; nobody reads it. */
  readonly answers?: Kind;
  getJSON<Data>(path: string, parameters?: object, fullError?: boolean): Answers<Data>[Kind];
  postJSON<Data>(path: string, parameters?: object, fullError?: boolean, patienceMs?: number): Answers<Data>[Kind];
  deleteJSON<Data>(path: string, fullError?: boolean, parameters?: object): Answers<Data>[Kind];
  /** For what is only to be done. The other calls of a screen fail when the answer holds no data. */
  tell(method: Exclude<Method, 'PUT'>, path: string, parameters?: object, fullError?: boolean, patienceMs?: number): Answers<unknown>[Kind];
}

/** The calls as the families of `Sarvik` ask. */
export function envelopeCalls({ getJSON, postJSON, deleteJSON }: JSONRequests): ServerCalls<'envelope'> {
  return {
    getJSON: (path, parameters) => getJSON(path, parameters),
    postJSON: (path, parameters) => postJSON(path, parameters),
    deleteJSON: (path, _fullError, parameters) => deleteJSON(path, parameters),
    tell: (method, path, parameters) => ({ GET: getJSON, POST: postJSON, DELETE: deleteJSON })[method](path, parameters),
  };
}
