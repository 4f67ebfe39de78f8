import type { ApiResponse } from '../client/api_response';
import { call, notify, register } from './remote_function';

/** The form of every call whose name ends in `_dispatchAction`. */
export interface ActionEnvelope<Name extends string = string, Params = unknown> {
  action_name: Name;
  action_params: Params;
}

export interface ApiRequest {
  method: string;
  url: string;
  data?: Record<string, unknown>;
  bypass_key?: boolean;
}

/**
 * Every call that crosses a window border: its name, what it takes, what it answers.
 * Both ends use this table through `serveRemote` and `callRemote`, so the compiler finds a missing or misspelt one.
 */
export interface RemoteCalls {
  // Served by the merchant's page.
  innerIsReady(): void;
  SDK_performAjaxCall(settings: unknown): unknown;
  fetchAPIResource(request: { url: string; data?: Record<string, unknown> }): ApiResponse | null;
  Storage_dispatchAction(action: ActionEnvelope): string | null | undefined;
  Analytics_dispatchAction(action: ActionEnvelope): void;
  Config_dispatchAction(action: ActionEnvelope): unknown;
  CartManager_dispatchAction(action: ActionEnvelope): void;

  // Served by the hidden inner frame.
  SDK_doJSON(request: ApiRequest): ApiResponse;
  SDK_getMerchant(merchantId: string | number): Record<string, unknown> | null | undefined;

  // Announcements, relayed to every frame; nobody reads an answer.
  Cart_cartContentChanged(cart: unknown): void;
  Customer_CustomerChanged(customer: unknown): void;
}

type Argument<Name extends keyof RemoteCalls> = Parameters<RemoteCalls[Name]>[0];
type Answer<Name extends keyof RemoteCalls> = Awaited<ReturnType<RemoteCalls[Name]>>;

/** Calls the window that serves the name. `sameFrame`: this window serves it itself. */
export function callRemote<Name extends keyof RemoteCalls>(name: Name, data?: Argument<Name>, sameFrame?: boolean): Promise<Answer<Name>> {
  return call(name, data, sameFrame) as Promise<Answer<Name>>;
}

/** Tells the other windows something that none of them answers; keeps nothing behind. */
export function notifyRemote<Name extends keyof RemoteCalls>(name: Name, data?: Argument<Name>, sameFrame?: boolean): void {
  notify(name, data, sameFrame);
}

export function serveRemote<Name extends keyof RemoteCalls>(
  name: Name,
  handler: (data: Argument<Name>) => Answer<Name> | Promise<Answer<Name>>,
  sameFrame?: boolean,
): void {
  register(name, handler as (data: unknown) => unknown, sameFrame);
}
