/**
 * Counts the changes of a record that is changed in place, so that views know when to read it again.
 * Free of any framework; the elements wrap it in a signal.
 */
export class Revision {
  #value = 0;
  readonly #followers = new Set<() => void>();

  get value(): number {
    return this.#value;
  }

  bump(): void {
    this.#value++;
    for (const follow of [...this.#followers]) follow();
  }

  subscribe(follow: () => void): () => void {
    // Wrapped, so that a function that subscribes twice is called twice and leaves one at a time.
    const follower = () => follow();
    this.#followers.add(follower);
    return () => void this.#followers.delete(follower);
  }
}
