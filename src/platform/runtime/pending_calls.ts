import { generateUniqueId } from './page_utilities';

const RESPONSE = '_response_';
const ERROR = '_error';

interface Settlers {
  fulfil(value: unknown): void;
  reject(reason: unknown): void;
}

/**
 * The calls of this window that wait for their answer, by the name that the answer will have.
 *
 * There is no time-out, so a call that no window serves would be kept for ever. Until a name has been answered once,
 * its calls are therefore kept only by those who hold their promise, or wait for it.
 */
export class PendingCalls {
  private readonly calls = new Map<string, Settlers | WeakRef<Settlers>>();
  private readonly answeredFunctions = new Set<string>();
  private readonly abandoned = new FinalizationRegistry<string>(answerName => this.calls.delete(answerName));

  /** Answers reach every frame of a page, so the ids of different windows differ too. */
  private readonly windowId = generateUniqueId();
  private lastCall = 0;

  add(functionName: string): { requestId: string; answer: Promise<unknown> } {
    const requestId = `${this.windowId}-${++this.lastCall}`;
    const answerName = functionName + RESPONSE + requestId;
    let settlers!: Settlers;
    const Call = this.answeredFunctions.has(functionName) ? Promise : UnkeptCall;
    const answer = new Call((fulfil, reject) => {
      settlers = { fulfil, reject };
    });
    this.calls.set(answerName, settlers);
    if (answer instanceof UnkeptCall) {
      answer.keep = () => this.calls.has(answerName) && this.calls.set(answerName, settlers);
      this.calls.set(answerName, new WeakRef(settlers));
      this.abandoned.register(settlers, answerName);
    }
    return { requestId, answer };
  }

  /** Settles the call that the message answers; false when it answers none. */
  settle(messageName: string, data: unknown): boolean {
    const isError = !this.calls.has(messageName) && messageName.endsWith(ERROR);
    const answerName = isError ? messageName.slice(0, -ERROR.length) : messageName;
    const entry = this.calls.get(answerName);
    if (!entry) return false;
    this.calls.delete(answerName);
    this.answeredFunctions.add(answerName.slice(0, answerName.lastIndexOf(RESPONSE)));
    const settlers = entry instanceof WeakRef ? entry.deref() : entry;
    settlers?.[isError ? 'reject' : 'fulfil'](data);
    return true;
  }
}

class UnkeptCall extends Promise<unknown> {
  /** Called as soon as somebody waits for the answer. Until then it alone keeps the settlers. */
  declare keep: () => void;

  /** What `then` makes is an ordinary promise. */
  static override get [Symbol.species](): PromiseConstructor {
    return Promise;
  }

  override then<A = unknown, B = never>(
    onFulfilled?: ((value: unknown) => A | PromiseLike<A>) | null,
    onRejected?: ((reason: unknown) => B | PromiseLike<B>) | null,
  ): Promise<A | B> {
    this.keep();
    return super.then(onFulfilled, onRejected);
  }
}
