import { DestroyRef, inject, signal } from '@angular/core';
import { Refusal } from '../api/refusal';

/** What a component's form asks of the server: one request at a time, and a text for the shopper when it fails. */
export class Attempt {
  private readonly destroyRef = inject(DestroyRef);
  readonly isRunning = signal(false);
  readonly errorMsg = signal('');

  /**
   * A second press while the first is on its way does nothing. Answers false when the request has failed. `succeedLate`
   * is called instead when the shopper has left the form meanwhile.
   */
  async run<Answer>(ask: () => PromiseLike<Answer>, succeed?: (answer: Answer) => unknown, succeedLate?: () => unknown): Promise<boolean> {
    if (this.isRunning()) return true;
    this.isRunning.set(true);
    this.errorMsg.set('');
    let answer: Answer;
    try {
      answer = await ask();
    } catch (reason) {
      this.errorMsg.set(new Refusal(reason).text);
      return false;
    } finally {
      this.isRunning.set(false);
    }
    if (this.destroyRef.destroyed) succeedLate?.();
    else succeed?.(answer);
    return true;
  }
}
