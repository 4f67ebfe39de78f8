import { withinPatience } from '../../../web_platform/client/within_patience';
import { computed, effect, signal, untracked, type Signal } from '@angular/core';
import { type PriceRow, type TotalsAnswer } from './order_choices';

/** Several changes in a row, such as the steps' own first choices, make one question. */
const TOTALS_DELAY_MS = 300;
/** The shopper can then ask again. */
const PATIENCE_MS = 30_000;

type Outcome = { readonly answer: TotalsAnswer | null } | { readonly failure: unknown };

/**
 * What the order comes to. Each change of the order makes the last answer old at once and asks anew; an answer to an
 * older question is dropped. So what is shown as the total is what will be charged, or nothing is.
 */
export class OrderTotals {
  private readonly latest = signal<{ question: string; outcome: Outcome } | undefined>(undefined);
  private waiting: (() => void)[] = [];

  /** Undefined while the total is not known. */
  readonly outcome = computed(() => {
    const latest = this.latest();
    return latest?.question === this.question() ? latest.outcome : undefined;
  });
  /** Null when there is nothing to price yet, for example without an address. */
  readonly answer = computed(() => answerIn(this.outcome()));

  /** `question` is another with every change that may change the price. Needs an injection context. */
  constructor(
    private readonly question: Signal<string>,
    private readonly ask: (isNewest: () => boolean) => Promise<TotalsAnswer | null>,
  ) {
    effect(onCleanup => {
      const current = this.question();
      const timer = setTimeout(() => void this.answerTo(current), TOTALS_DELAY_MS);
      onCleanup(() => clearTimeout(timer));
    });
  }

  private async answerTo(question: string): Promise<void> {
    const isNewest = () => question === untracked(this.question);
    const outcome = await withinPatience(this.ask(isNewest), PATIENCE_MS).then(
      answer => ({ answer }),
      (failure: unknown) => ({ failure }),
    );
    if (!isNewest()) return;
    this.latest.set({ question, outcome });
    this.waiting.splice(0).forEach(goOn => goOn());
  }

  /** Ends when the total is known. Answers whether it is the one that the shopper has seen last. */
  async confirm(): Promise<boolean> {
    const seen = JSON.stringify(priceRows(answerIn(untracked(this.latest)?.outcome)));
    while (!untracked(this.outcome)) await new Promise<void>(resolve => this.waiting.push(resolve));
    const answer = untracked(this.answer);
    return Boolean(answer) && JSON.stringify(priceRows(answer)) === seen;
  }
}

function answerIn(outcome: Outcome | undefined): TotalsAnswer | null | undefined {
  return outcome && 'answer' in outcome ? outcome.answer : undefined;
}

export function priceRows(answer: TotalsAnswer | null | undefined): readonly PriceRow[] {
  return answer?.price_descriptors ?? answer?.payment_details?.price_descriptors ?? [];
}
