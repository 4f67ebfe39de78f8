/** Told of the one answer or the one failure of a request. */
export interface AnswerObserver<Data> {
  next?: (data: Data) => void;
  error?: (reason: unknown) => void;
  complete?: () => void;
}

/**
 * The outcome of a request that has already left: await it, or subscribe to it like to a stream of one value.
 * Everybody who asks gets the same outcome. A failure that nobody asks about stays quiet.
 */
export class ApiAnswer<Data> extends Promise<Data> {
  #arrived: { data: Data } | undefined;

  static override get [Symbol.species]() {
    return Promise;
  }

  constructor(run: (resolve: (data: Data | PromiseLike<Data>) => void, reject: (reason: unknown) => void) => void) {
    super(run);
    super.then(
      data => void (this.#arrived = { data }),
      () => undefined,
    );
  }

  static of<Data>(promise: Promise<Data>): ApiAnswer<Data> {
    return new ApiAnswer((resolve, reject) => promise.then(resolve, reject));
  }

  /** `ask` may fail before it has asked. */
  static from<Data>(ask: () => Promise<Data>): ApiAnswer<Data> {
    return ApiAnswer.of((async () => ask())());
  }

  /** Calls at once when the answer has arrived, so that a component shows it the first time it is drawn. */
  subscribe(next?: AnswerObserver<Data> | ((data: Data) => void), error?: (reason: unknown) => void): { unsubscribe(): void } {
    let observer: AnswerObserver<Data> | null = typeof next === 'function' ? { next, error } : { error, ...next };
    const tell = (data: Data) => {
      observer?.next?.(data);
      observer?.complete?.();
    };
    if (this.#arrived) tell(this.#arrived.data);
    else this.then(tell, (reason: unknown) => observer?.error?.(reason));
    return { unsubscribe: () => void (observer = null) };
  }
}
