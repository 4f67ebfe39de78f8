import { type Method } from '../../platform/client/request_envelope';
import { type ServerCalls } from '../../platform/client/server_calls';
import { type ApiAnswer } from './api_answer';
import { type Parameters } from './query_string';

declare module '../../platform/client/server_calls' {
  interface Answers<Data> {
    data: ApiAnswer<Data>;
  }
}

/**
 * What every family of operations is built on. With `fullError` a refusal fails with the whole envelope instead of its text.
 * Every call ends: without an answer it fails with `NoAnswer`, after `patienceMs` when that is given. An answer without data
 * is a failure, too, except to `tell`, for what is only to be done.
 */
export interface ApiCalls extends ServerCalls<'data'> {
  /** What kind of business user asks; absent on shoppers' sites. */
  readonly actorScope?: string;
  getJSON<Data>(path: string, parameters?: Parameters, fullError?: boolean): ApiAnswer<Data>;
  postJSON<Data>(path: string, parameters?: Parameters, fullError?: boolean, patienceMs?: number): ApiAnswer<Data>;
  putJSON<Data>(path: string, parameters?: Parameters, fullError?: boolean): ApiAnswer<Data>;
  deleteJSON<Data>(path: string, fullError?: boolean, parameters?: Parameters): ApiAnswer<Data>;
  tell(method: Exclude<Method, 'PUT'>, path: string, parameters?: Parameters, fullError?: boolean, patienceMs?: number): ApiAnswer<unknown>;
}

/** A record whose fields only its model knows. */
export type ServerRecord = Record<string, unknown>;

type OperationNames<Variants> = Variants extends unknown ? keyof Variants : never;
type Operation<Variants, Name> = Variants extends unknown ? (Name extends keyof Variants ? Variants[Name] : never) : never;

/** One of several variants of a family: an operation that some of them lack may be absent. */
export type OneOf<Variants> = { [Name in keyof Variants]: Operation<Variants, Name> } & {
  [Name in Exclude<OperationNames<Variants>, keyof Variants>]?: Operation<Variants, Name>;
};
