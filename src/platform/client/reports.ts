/**
 * Reports for statistics. A browser has only a few connections to a server, and shoppers need them: so reports leave one
 * after the other, and none while several are without an answer. What still waits when the page is left goes out in that
 * moment, because a counted click often leads away.
 */
const PATIENCE_MS = 10_000;
const MOST_UNANSWERED = 3;
/** The longest that a browser may keep up the request of a page that is gone. */
const KEPT_UP_MS = 30_000;
/** The times at which reports left that have no answer yet. They are kept in the tab, because the connections outlive the page. */
const UNANSWERED = 'ov_unansweredReports';

interface Report {
  send(): Promise<unknown>;
  drop(): void;
}

let waiting: Report[] = [];
let isSending = false;

/** Fails like a lost request when nobody answers. */
export function sendReport(url: string, options: RequestInit): Promise<Response> {
  return new Promise((resolve, reject) => {
    const giveUp = new AbortController();
    waiting.push({
      send() {
        setTimeout(() => giveUp.abort(), PATIENCE_MS);
        const answer = fetch(url, { ...options, method: 'POST', credentials: 'include', keepalive: true, signal: giveUp.signal });
        answer.then(resolve, reject);
        return answer.then(
          () => keepUnanswered([]),
          () => undefined,
        );
      },
      drop: reject,
    });
    if (!isSending) void sendWaiting();
  });
}

async function sendWaiting(): Promise<void> {
  isSending = true;
  for (let report; (report = waiting.shift());) await sendNow(report);
  isSending = false;
}

function sendNow(report: Report): Promise<unknown> | void {
  const unanswered = readUnanswered();
  if (unanswered.length >= MOST_UNANSWERED) return report.drop();
  keepUnanswered([...unanswered, Date.now()]);
  return report.send();
}

window.addEventListener('pagehide', () => {
  const newestFirst = waiting.reverse();
  waiting = [];
  for (const report of newestFirst) void sendNow(report);
});

function readUnanswered(): number[] {
  try {
    const times = JSON.parse(sessionStorage.getItem(UNANSWERED) ?? '[]') as number[];
    return times.filter(time => time > Date.now() - KEPT_UP_MS);
  } catch {
    // The browser keeps its storage from us.
    return [];
  }
}

function keepUnanswered(times: number[]): void {
  try {
    sessionStorage.setItem(UNANSWERED, JSON.stringify(times));
  } catch {
    // A browser that keeps its storage from us counts nothing.
  }
}
