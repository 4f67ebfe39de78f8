import type { RequestFailure } from './transport';
import { PATIENCE_MS } from './within_patience';

/** No answer, too many questions, a server that is busy or starts anew: a moment later all may be well. */
const PASSING_FAILURES = [0, 429, 502, 503, 504];
/** Over some questions a server breaks down each time, over others once. So they are asked a second time, and no more. */
const BREAKDOWN = 500;
const PAUSES_MS = [500, 1500, 4500];

/** For reads: repeats one that failed in passing, after a growing pause, so that no shopper has to load the page again. */
export async function askAgain<Answer>(ask: () => PromiseLike<Answer>, [pause, ...laterPauses] = PAUSES_MS, since = Date.now()): Promise<Answer> {
  try {
    return await ask();
  } catch (reason) {
    const { status } = Object(reason) as Partial<RequestFailure>;
    const isOver = pause === undefined || Date.now() - since >= PATIENCE_MS;
    if (isOver || status === undefined || ![...PASSING_FAILURES, BREAKDOWN].includes(status)) throw reason;
    // A server that comes back must not meet all shoppers in the same moment.
    await new Promise(resolve => setTimeout(resolve, pause * (0.75 + Math.random() / 2)));
    return askAgain(ask, status === BREAKDOWN ? [] : laterPauses, since);
  }
}
