import { generateUniqueId } from './page_utilities';

const ERROR = '_error';

/**
 * The calls of this window that wait for their answer, by the name that the answer will have.
 *
 * There is no time-out, so a call that no window serves would be kept for ever. Until somebody waits for the
 * answer, the call is therefore only kept by whoever holds its promise.
 */
export class PendingCalls {
  private readonly calls = new Map<string, PendingCall | WeakRef<PendingCall>>();
  private readonly abandoned = new FinalizationRegistry<string>(answerName => this.calls.delete(answerName));

  add(functionName: string): { requestId: string; answer: Promise<unknown> } {
    let requestId: string;
    let answerName: string;
    do {
      requestId = generateUniqueId();
      answerName = `${functionName}_response_${requestId}`;
    } while (this.calls.has(answerName));

    let settlers!: Settlers;
    const call = new PendingCall((fulfil, reject) => {
      settlers = { fulfil, reject };
    });
    call.settlers = settlers;
    call.keep = () => this.calls.has(answerName) && this.calls.set(answerName, call);
    this.calls.set(answerName, new WeakRef(call));
    this.abandoned.register(call, answerName);
    return { requestId, answer: call };
  }

  /** Settles the call that the message answers; false when it answers none. */
  settle(messageName: string, data: unknown): boolean {
    const isError = !this.calls.has(messageName) && messageName.endsWith(ERROR);
    const answerName = isError ? messageName.slice(0, -ERROR.length) : messageName;
    const entry = this.calls.get(answerName);
    if (!entry) return false;
    this.calls.delete(answerName);
    const call = entry instanceof WeakRef ? entry.deref() : entry;
    call?.settlers[isError ? 'reject' : 'fulfil'](data);
    return true;
  }
}

interface Settlers {
  fulfil(value: unknown): void;
  reject(reason: unknown): void;
}

class PendingCall extends Promise<unknown> {
  declare settlers: Settlers;
  /** Called as soon as somebody waits for the answer. */
  declare keep: () => void;

  /** What `then` makes is an ordinary promise. */
  static override get [Symbol.species](): PromiseConstructor {
    return Promise;
  }

  override then<A = unknown, B = never>(onFulfilled?: ((value: unknown) => A | PromiseLike<A>) | null, onRejected?: ((reason: unknown) => B | PromiseLike<B>) | null): Promise<A | B> {
    this.keep();
    return super.then(onFulfilled, onRejected);
  }
}
