import { signal } from '@angular/core';

/** Answers whether it has succeeded. */
type Job = () => Promise<boolean>;

/**
 * Saves something that goes on changing: one job runs at a time, and of those that come meanwhile only the newest follows,
 * because it brings what the others would have. An older state thus never arrives last.
 */
export class NewestJob {
  readonly #isRunning = signal(false);
  readonly isRunning = this.#isRunning.asReadonly();
  #next: Job | undefined;
  #work: Promise<boolean> | undefined;

  /** True when the newest job has succeeded. */
  run(job: Job): Promise<boolean> {
    this.#next = job;
    return (this.#work ??= this.#runAll());
  }

  /** Waits for what is under way, and tries once more what has failed. */
  finish(): Promise<boolean> {
    return this.#work ?? (this.#next ? this.run(this.#next) : Promise.resolve(true));
  }

  async #runAll(): Promise<boolean> {
    this.#isRunning.set(true);
    let hasSucceeded = true;
    let failed: Job | undefined;
    while (this.#next) {
      const job = this.#next;
      this.#next = undefined;
      hasSucceeded = await job();
      failed = hasSucceeded ? undefined : job;
    }
    this.#next = failed;
    this.#work = undefined;
    this.#isRunning.set(false);
    return hasSucceeded;
  }
}
