import { computed, linkedSignal, resource, type Signal } from '@angular/core';

export type LoadState = 'idle' | 'loading' | 'ready' | 'failed';

export interface Loaded<Data> {
  /** The newest answer. It stays on show while the same question is asked again, also when that fails. */
  value: Signal<Data | undefined>;
  /** 'idle': there is nothing to ask. */
  state: Signal<LoadState>;
  /** What the newest question failed with. */
  error: Signal<unknown>;
  /** Asks the same question again. */
  reload(): void;
}

export interface LoadOptions<Question, Data> {
  /** The question, or `undefined` while there is none. It is asked anew when it, or a field of a plain record, is another. */
  for: () => Question | undefined;
  ask: (question: Question, signal: AbortSignal) => PromiseLike<Data>;
  /** Leaves the answer to the question before on show until there is a new one. */
  keepsEarlier?: boolean;
}

type Outcome<Data> = { data: Data } | { reason: unknown };

/**
 * Data of the server for a component. Only the newest question's answer counts, whatever order they arrive in:
 *
 *     protected readonly offers = loaded({ for: () => this.address(), ask: address => products(this.api).getOffers(address, …) });
 *
 *     @if (offers.value(); as list) { … } @else if (offers.state() === 'loading') { <ov-content-loading-placeholder /> }
 *     <ov-load-failed [of]="offers">The offers could not be loaded.</ov-load-failed>
 */
export function loaded<Question, Data>({ for: question, ask, keepsEarlier = false }: LoadOptions<Question, Data>): Loaded<Data> {
  const asked = computed(question, { equal: isSameQuestion });
  const answers = resource<Outcome<Data>, Question | undefined>({
    params: asked,
    loader: async ({ params, abortSignal }) => {
      try {
        return { data: await ask(params, abortSignal) };
      } catch (reason) {
        return { reason };
      }
    },
  });
  const outcome = computed(() => (answers.hasValue() ? answers.value() : undefined));
  const reason = computed(() => {
    const newest = outcome();
    return newest && 'reason' in newest ? newest : undefined;
  });
  const value = linkedSignal<{ question: Question | undefined; outcome: Outcome<Data> | undefined }, Data | undefined>({
    source: () => ({ question: asked(), outcome: outcome() }),
    computation: (newest, previous) => {
      if (newest.outcome && 'data' in newest.outcome) return newest.outcome.data;
      const isKept = newest.question !== undefined && (keepsEarlier || previous?.source.question === newest.question);
      return isKept ? previous?.value : undefined;
    },
  });
  return {
    value: value.asReadonly(),
    state: computed(() => (asked() === undefined ? 'idle' : answers.isLoading() ? 'loading' : reason() ? 'failed' : 'ready')),
    error: computed(() => reason()?.reason),
    reload: () => void answers.reload(),
  };
}

/** Components make their questions anew each time, as records of the same parts. */
function isSameQuestion(one: unknown, other: unknown): boolean {
  if (one === other) return true;
  if (!isPlainRecord(one) || !isPlainRecord(other)) return false;
  const names = Object.keys(one);
  return names.length === Object.keys(other).length && names.every(name => one[name] === other[name]);
}

function isPlainRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && (Array.isArray(value) || Object.getPrototypeOf(value) === Object.prototype);
}
