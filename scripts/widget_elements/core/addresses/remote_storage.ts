import { Injectable } from '@angular/core';
import { isMainWindow } from '../../../../web_platform/runtime/browser_checks';
import { callRemote } from '../../../../web_platform/runtime/remote_calls';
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
  const request = callRemote('Storage_dispatchAction', { action_name, action_params }, isMainWindow());
  return ApiAnswer.of(request.then(text => text ?? null));
}
