import { encodeForm } from './form_encoding';
import { sendReport } from './reports';
import { PATIENCE_MS } from './within_patience';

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
  /** The server's text, else "error", "abort", "timeout" or "parsererror". */
  statusText: string;
  responseText: string;
}

/** A request that another window performs has no `abort`. */
export type PendingRequest<Answer> = Promise<Answer> & { abort?(): void };

const REPORT = /\/widget_stat\.json$/;
/** Browsers carry no more than 64 KiB past a page's end. */
const LARGEST_REPORT = 60_000;

/** The default transport. */
export function performRequest(settings: RequestSettings): PendingRequest<unknown> {
  const { type, url, xhrFields, dataType, data } = settings;
  if (REPORT.test(url)) {
    const report = encodeForm(data ?? {});
    if (report.length < LARGEST_REPORT) return performReport(url, report);
  }
  const request = new XMLHttpRequest();

  const answer = new Promise<unknown>((resolve, reject) => {
    const fail = (statusText: string): void => {
      const { status, responseText } = request;
      reject({ status, statusText, responseText } satisfies RequestFailure);
    };
    request.onerror = () => fail('error');
    request.onabort = () => fail('abort');
    request.ontimeout = () => fail('timeout');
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
    // A read that is never answered would keep its connection. What changes something may have to wait for a bank.
    if (isRead) request.timeout = PATIENCE_MS;
    if (!isRead && form) request.setRequestHeader('Content-Type', 'application/x-www-form-urlencoded; charset=UTF-8');
    request.send(isRead ? null : form);
  });

  // Many a report is sent that nobody waits for; the browser's network log is enough when it fails.
  answer.catch(() => undefined);
  return Object.assign(answer, { abort: () => request.abort() });
}

function performReport(url: string, body: string): Promise<unknown> {
  const headers = { 'Content-Type': 'application/x-www-form-urlencoded; charset=UTF-8' };
  const answer = sendReport(url, { headers, body }).then(
    async response => {
      const { ok, status, statusText } = response;
      const responseText = await response.text();
      if (!ok) throw { status, statusText: statusText || 'error', responseText } satisfies RequestFailure;
      return JSON.parse(responseText) as unknown;
    },
    (): never => {
      throw { status: 0, statusText: 'error', responseText: '' } satisfies RequestFailure;
    },
  );
  answer.catch(() => undefined);
  return answer;
}
