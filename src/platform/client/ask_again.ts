import { windowState } from '../window/window_store';
import { pauseAfter, wait } from './pause';
import type { RequestFailure } from './transport';
import { PATIENCE_MS } from './within_patience';

/** Too many questions, a server that is overrun or starts anew: a moment later all may be well. */
export const BUSY: readonly unknown[] = [429, 502, 503, 504];
const NO_ANSWER = 0;
/** Over some questions a server breaks down each time, over others once. So they are asked a second time, and no more. */
const BREAKDOWN = 500;
const FIRST_PAUSE_MS = 500;
/** Whoever would have to wait longer hears at once that it has failed, and may press "Try again". */
const LONGEST_PAUSE_MS = 6000;
const MOST_TRIES = 4;

const statusOf = (reason: unknown) => (Object(reason) as Partial<RequestFailure>).status;

/** For reads: repeats one that failed in passing, after a growing pause, so that no shopper has to load the page again. */
export async function askAgain<Answer>(ask: () => PromiseLike<Answer>, tries = 1, since = Date.now()): Promise<Answer> {
  try {
    const answer = await ask();
    outage().failures = 0;
    return answer;
  } catch (reason) {
    const status = statusOf(reason);
    if (BUSY.includes(status)) return askWhenBack(ask, reason, since);
    const pause = pauseAfter(tries, { firstMs: FIRST_PAUSE_MS });
    const isWorthIt = (status === NO_ANSWER && tries < MOST_TRIES) || (status === BREAKDOWN && tries === 1);
    if (!isWorthIt || isTooLate(since, pause)) throw reason;
    await wait(pause);
    return askAgain(ask, tries + 1, since);
  }
}

const isTooLate = (since: number, pause: number) => pause > LONGEST_PAUSE_MS || Date.now() - since >= PATIENCE_MS;

interface Outage {
  /** How often in a row the busy server was tried in vain, by whomever. */
  failures: number;
  /** Answers whether the server is back. */
  trial?: Promise<boolean>;
}

const outage = windowState<Outage>('outage', () => ({ failures: 0 }));

/**
 * A page asks for a dozen things at once, and a busy server refuses all of them. Then one is asked for again, and the others
 * wait for how that ends: else each visit would bring several times its usual calls, just when they are too many.
 */
async function askWhenBack<Answer>(ask: () => PromiseLike<Answer>, reason: unknown, since: number): Promise<Answer> {
  const server = outage();
  while (server.trial) if (await server.trial) return askAgain(ask, 1, since);
  const pause = pauseAfter(server.failures + 1, { firstMs: FIRST_PAUSE_MS });
  if (isTooLate(since, pause)) throw reason;

  const answer = wait(pause).then(ask);
  const end = (isBack: boolean) => {
    server.trial = undefined;
    server.failures = isBack ? 0 : server.failures + 1;
    return isBack;
  };
  const trial = (server.trial = answer.then(
    () => end(true),
    (failure: unknown) => end(![NO_ANSWER, ...BUSY].includes(statusOf(failure)!)),
  ));
  if (await trial) return answer;
  // The server may be busy with this question alone: next somebody else tries.
  await wait(0);
  return askWhenBack(ask, await answer.catch((failure: unknown) => failure), since);
}
