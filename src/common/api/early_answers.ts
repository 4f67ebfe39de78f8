import { type ApiAnswer } from './api_answer';

/** The time is longer than the code of an element takes on a slow line; whoever comes later wants newer data. */
const KEPT_MS = 60_000;

/**
 * Reads that left while the code of their element was still on its way. The element makes the same read when it is
 * there and is given the answer that already travels, or has arrived. Each answer has one taker: elements change the
 * records that they show.
 */
export class EarlyAnswers {
  private readonly answers = new Map<string, ApiAnswer<unknown>>();
  private isAsking = false;

  /** Keeps the answers to all reads that `ask` makes. */
  collect(ask: () => unknown): void {
    this.isAsking = true;
    try {
      ask();
    } finally {
      this.isAsking = false;
    }
  }

  /** The early answer to the same read, if there is one, else a new one. */
  answer<Data>(read: unknown[], send: () => ApiAnswer<Data>): ApiAnswer<Data> {
    if (!this.isAsking && !this.answers.size) return send();
    const key = JSON.stringify(read);
    const early = this.answers.get(key) as ApiAnswer<Data> | undefined;
    if (this.isAsking) return early ?? this.keep(key, send());
    this.answers.delete(key);
    return early ?? send();
  }

  private keep<Data>(key: string, answer: ApiAnswer<Data>): ApiAnswer<Data> {
    this.answers.set(key, answer);
    setTimeout(() => this.answers.get(key) === answer && this.answers.delete(key), KEPT_MS);
    return answer;
  }
}
