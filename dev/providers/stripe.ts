import { CardFields } from './card_fields/card_fields.ts';
import { type FieldKind, type FieldReport } from './card_fields/field_contract.ts';
import { unlessHanging } from './card_fields/unless_hanging.ts';

type ElementListener = (event: { empty: boolean; complete: boolean; error?: { message: string } }) => void;

const KINDS: Record<string, { kind: FieldKind; placeholder: string; what: string }> = {
  cardNumber: { kind: 'number', placeholder: '1234 1234 1234 1234', what: 'card number' },
  cardExpiry: { kind: 'expirationDate', placeholder: 'MM / YY', what: "card's expiration date" },
  cardCvc: { kind: 'cvv', placeholder: 'CVC', what: "card's security code" },
};

/** The elements of one form, drawn as they are mounted. */
class Elements {
  readonly #listeners = new Map<FieldKind, [string, ElementListener][]>();
  readonly form = new CardFields((kind, report) => this.#tell(kind, report));

  create(type: string, { placeholder }: { placeholder?: string } = {}) {
    const { kind, placeholder: usual } = KINDS[type]!;
    return {
      elements: this,
      mount: (place: string | HTMLElement) => {
        const container = typeof place === 'string' ? document.querySelector<HTMLElement>(place) : place;
        if (!container) throw new Error('The selector you specified applies to no DOM elements that are currently on the page.');
        this.form.add(kind, { container, placeholder: placeholder ?? usual });
      },
      on: (name: string, listener: ElementListener) => void this.#listeners.set(kind, [...(this.#listeners.get(kind) ?? []), [name, listener]]),
      focus: () => this.form.focus(kind),
      destroy: () => this.form.remove(),
    };
  }

  /** The first thing that is wrong, as the real fields tell it. */
  firstMistake(): { type: string; code: string; message: string } | undefined {
    for (const { kind, what } of Object.values(KINDS)) {
      const report = this.form.fields.get(kind)?.report;
      if (!report?.isValid)
        return { type: 'validation_error', code: 'incomplete_field', message: `Your ${what} is ${report?.isPotentiallyValid ? 'incomplete' : 'invalid'}.` };
    }
    return undefined;
  }

  #tell(kind: FieldKind, { event, isEmpty, isValid, isPotentiallyValid }: FieldReport): void {
    const error = isPotentiallyValid ? undefined : { message: `Your ${Object.values(KINDS).find(entry => entry.kind === kind)!.what} is invalid.` };
    for (const [name, listener] of this.#listeners.get(kind) ?? []) if (name === event) listener({ empty: isEmpty, complete: isValid, error });
  }
}

(window as unknown as Record<string, unknown>)['Stripe'] = (publishableKey: string) => {
  if (!/^pk_/.test(publishableKey)) throw new Error('Please call Stripe() with your publishable key. You used an empty string.');
  return {
    elements: () => new Elements(),
    async createPaymentMethod({ card }: { type: 'card'; card: { elements: Elements } }) {
      const error = card.elements.firstMistake();
      return error ? { error } : { paymentMethod: { id: `pm_${await unlessHanging(await card.elements.form.token())}`, type: 'card' } };
    },
  };
};
