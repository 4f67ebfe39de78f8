/**
 * Keeps listeners by event name and calls them when that event is emitted. Observable holds the
 * listeners, and the event object offers the same operations as functions that take the target
 * first, plus a variant for DOM targets. Adding returns a handle whose remove ends that one
 * listening.
 */
type Listener = (...details: unknown[]) => void;

export interface Listening {
  remove(): void;
}

/** Whatever on a map can be listened to. */
export class Observable {
  readonly #listeners = new Map<string, Set<Listener>>();

  addListener(name: string, listener: Listener): Listening {
    const listeners = this.#listeners.get(name) ?? new Set();
    // A set holds a function once: added twice under one name, it is called once, and either
    // handle removes it.
    this.#listeners.set(name, listeners.add(listener));
    return { remove: () => listeners.delete(listener) };
  }

  emit(name: string, ...details: unknown[]): void {
    // The copy fixes who is called: a listener added during the round waits for the next one.
    for (const listener of [...(this.#listeners.get(name) ?? [])]) listener.apply(this, details);
  }

  hasListener(name: string): boolean {
    return Boolean(this.#listeners.get(name)?.size);
  }

  forget(name?: string): void {
    if (name) this.#listeners.delete(name);
    else this.#listeners.clear();
  }
}

export const event = {
  addListener: (target: Observable, name: string, listener: Listener) => target.addListener(name, listener),
  addListenerOnce(target: Observable, name: string, listener: Listener): Listening {
    const listening = target.addListener(name, (...details) => {
      // Removed before the call, so a listener that triggers the same event again isn't called
      // twice.
      listening.remove();
      listener(...details);
    });
    return listening;
  },
  addDomListener(target: EventTarget, name: string, listener: EventListener): Listening {
    target.addEventListener(name, listener);
    return { remove: () => target.removeEventListener(name, listener) };
  },
  removeListener: (listening: Listening | null) => listening?.remove(),
  clearListeners: (target: Observable, name: string) => target.forget(name),
  clearInstanceListeners: (target: Observable) => target.forget(),
  trigger: (target: Observable, name: string, ...details: unknown[]) => target.emit(name, ...details),
};
