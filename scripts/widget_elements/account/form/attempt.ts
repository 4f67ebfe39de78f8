import { signal } from '@angular/core';
import { failureText } from '../../core/api/failure_text';

/** What one form or row asks of the server: one request at a time, and a text for the shopper when it fails. */
export class Attempt {
  readonly isRunning = signal(false);
  readonly errorMsg = signal('');

  /** A second press while the first is on its way does nothing. Answers false when the request has failed. */
  async run<Answer>(ask: () => PromiseLike<Answer>, succeed?: (answer: Answer) => unknown): Promise<boolean> {
    if (this.isRunning()) return true;
    this.isRunning.set(true);
    this.errorMsg.set('');
    let answer: Answer;
    try {
      answer = await ask();
    } catch (reason) {
      this.errorMsg.set(failureText(reason));
      return false;
    } finally {
      this.isRunning.set(false);
    }
    succeed?.(answer);
    return true;
  }
}
