import { signal, untracked } from '@angular/core';
import { revisionObserver, type RecordName } from './revisions';

const revisions: Record<RecordName, ReturnType<typeof signal<number>>> = {
  cart: signal(0),
  configuration: signal(0),
  customer: signal(0),
  products: signal(0),
};

/** Lets templates follow the records of the plain layer. */
export function connectRevisionSignals(): void {
  revisionObserver.read = record => void revisions[record]();
  revisionObserver.changed = record => revisions[record].update(revision => revision + 1);
  revisionObserver.ignore = untracked;
}
