import { Injectable } from '@angular/core';
import { isMainWindow } from '../../platform/runtime/browser_checks';
import { orvaliaWidget } from '../../platform/runtime/orvalia_widget';
import { callRemote } from '../../platform/runtime/remote_calls';
import type {} from '../../platform/runtime/web_storage_provider';
import { ApiAnswer } from '../api/api_answer';

/** Texts in the main window's local storage, which every frame of the page shares. A request leaves at once. */
@Injectable({ providedIn: 'root' })
export class RemoteStorageService {
  store(key: string, value: unknown): ApiAnswer<unknown> {
    return dispatch('store', { key, value });
  }

  fetch(key: string): ApiAnswer<string | null> {
    return dispatch('fetch', { key });
  }

  remove(key: string): ApiAnswer<unknown> {
    return dispatch('remove', { key });
  }
}

function dispatch(action_name: string, action_params: { key: string; value?: unknown }): ApiAnswer<string | null> {
  const action = { action_name, action_params };
  // A message to the window itself would come too late for a page that leaves at once.
  const own = isMainWindow() ? orvaliaWidget().webStorageProvider?.dispatchAction(action) : undefined;
  const request = own ?? callRemote('Storage_dispatchAction', action, isMainWindow());
  return ApiAnswer.of(request.then(text => text ?? null));
}
