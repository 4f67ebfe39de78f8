import { encodeForm } from './form_encoding';

/** What one request needs; plain data, so that another window can perform it. */
export interface RequestSettings {
  type: string;
  url: string;
  xhrFields: { withCredentials: boolean };
  /** Whether the answer is parsed or handed over as text. */
  dataType: 'json' | 'html';
  data?: Record<string, unknown>;
}

/** What a failed request is rejected with; plain data like the settings. */
export interface RequestFailure {
  /** The HTTP status; 0 when no answer came. */
  status: number;
  /** The server's text, else "error", "abort" or "parsererror". */
  statusText: string;
  responseText: string;
}

/** A request that another window performs has no `abort`. */
export type PendingRequest<Answer> = Promise<Answer> & { abort?(): void };

/** The default transport. */
export function performRequest({ type, url, xhrFields, dataType, data }: RequestSettings): PendingRequest<unknown> {
  const request = new XMLHttpRequest();

  const answer = new Promise<unknown>((resolve, reject) => {
    const fail = (statusText: string): void => {
      const { status, responseText } = request;
      reject({ status, statusText, responseText } satisfies RequestFailure);
    };
    request.onerror = () => fail('error');
    request.onabort = () => fail('abort');
    request.onload = () => {
      if (request.status < 200 || request.status > 299) return fail(request.statusText || 'error');
      if (dataType === 'html') return resolve(request.responseText);
      try {
        resolve(JSON.parse(request.responseText));
      } catch {
        fail('parsererror');
      }
    };

    const form = encodeForm(data ?? {});
    const isRead = type.toUpperCase() === 'GET';
    request.open(type, isRead && form ? url + (url.includes('?') ? '&' : '?') + form : url);
    Object.assign(request, xhrFields);
    if (!isRead && form) request.setRequestHeader('Content-Type', 'application/x-www-form-urlencoded; charset=UTF-8');
    request.send(isRead ? null : form);
  });

  // Many a report is sent that nobody waits for; the browser's network log is enough when it fails.
  answer.catch(() => undefined);
  return Object.assign(answer, { abort: () => request.abort() });
}
