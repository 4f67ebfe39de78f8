import { signal } from '@angular/core';
import { type RecipientRecord } from '../../platform/records/corporate_order_records';
import { stateCode } from '../../common/addresses/state_code';
import { type Id } from '../../platform/records/product_records';
import { NewestJob } from './newest_job';

const PERSON = ['name', 'email', 'phone_number', 'gift_note'] as const;
const ADDRESS = ['street_address', 'city', 'state', 'zipcode', 'apt'] as const;
const FIELDS = [...PERSON, ...ADDRESS];

export type RecipientField = (typeof FIELDS)[number];
export type RecipientTexts = Readonly<Record<RecipientField, string>>;

let newestKey = 0;

/** Somebody who gets the gift: what is typed about him, and what of it the server has. */
export class CorporateOrderRecipient {
  /** Names the row on the page, also before the server has named the recipient. */
  readonly key = ++newestKey;
  readonly saving = new NewestJob();
  readonly isBeingRemoved = signal(false);
  readonly #id = signal<Id>('');
  readonly #texts;
  #saved: RecipientTexts | undefined;

  /** A recipient without a record is a new one, of whom nothing is known yet. */
  constructor(record: RecipientRecord = {}) {
    const texts = readTexts(record);
    this.#texts = signal(texts);
    if (record.id == null || record.id === '') return;
    this.#id = signal(record.id);
    this.#saved = texts;
  }

  /** Empty until the server has the recipient. */
  get id(): Id {
    return this.#id();
  }

  get texts(): RecipientTexts {
    return this.#texts();
  }

  type(field: RecipientField, text: string): void {
    this.#texts.update(texts => ({ ...texts, [field]: text }));
  }

  says(texts: RecipientTexts): boolean {
    return FIELDS.every(field => this.texts[field] === texts[field]);
  }

  get isBlank(): boolean {
    return FIELDS.every(field => this.texts[field] === '');
  }

  /** Whether the server lacks something. It never gets a recipient of whom nothing is known. */
  get hasChanges(): boolean {
    const { texts } = this;
    return !this.isBlank && FIELDS.some(field => texts[field] !== this.#saved?.[field]);
  }

  get isPending(): boolean {
    return this.saving.isRunning() || this.isBeingRemoved();
  }

  /** Somebody else, about whom the same is known. */
  duplicate(): CorporateOrderRecipient {
    return new CorporateOrderRecipient(this.toRecord());
  }

  toRecord() {
    const pick = <Field extends RecipientField>(fields: readonly Field[]) =>
      Object.fromEntries(fields.map(field => [field, this.texts[field]])) as Record<Field, string>;
    return { ...pick(PERSON), address: { ...pick(ADDRESS), state: stateCode(this.texts.state) } };
  }

  /** Takes a record that nobody asked for here. */
  refresh(record: RecipientRecord): this {
    if (this.#saved) this.takeSaved(record, this.#saved);
    return this;
  }

  /** Takes the server's answer, except for what has been typed since it was asked. */
  takeSaved(record: RecipientRecord, sent: RecipientTexts): void {
    const saved = readTexts(record, sent);
    this.#saved = saved;
    if (record.id != null) this.#id.set(record.id);
    this.#texts.update(typed => mapFields(field => (typed[field] === sent[field] ? saved[field] : typed[field])));
  }
}

/** Where the record says nothing, the other texts hold. */
function readTexts(record: RecipientRecord, otherwise?: RecipientTexts): RecipientTexts {
  const { name, email, phone_number, gift_note } = record;
  const address = typeof record.address === 'string' ? { street_address: record.address } : record.address;
  const known: Partial<Record<RecipientField, unknown>> = { ...address, name, email, phone_number, gift_note };
  return mapFields(field => String(known[field] ?? otherwise?.[field] ?? ''));
}

function mapFields(textOf: (field: RecipientField) => string): RecipientTexts {
  return Object.fromEntries(FIELDS.map(field => [field, textOf(field)])) as RecipientTexts;
}
