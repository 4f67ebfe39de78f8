import { onceInWindow } from '../../../../web_platform/runtime/window_store';

/** Records that plain code changes in place and that everybody reads anew at each access. */
export type RecordName = 'cart' | 'configuration' | 'customer' | 'products';

interface RevisionObserver {
  read(record: RecordName): void;
  changed(record: RecordName): void;
  ignore<Result>(run: () => Result): Result;
}

/** Does nothing until the module application connects its signals, see `revision_signals.ts`. */
export const revisionObserver = onceInWindow<RevisionObserver>('revisionObserver', () => ({
  read: () => undefined,
  changed: () => undefined,
  ignore: run => run(),
}));

const followers = onceInWindow('recordFollowers', () => new Map<RecordName, (() => void)[]>());

/** For plain code that has to act on a change and lives as long as the window. */
export function whenRecordChanges(record: RecordName, act: () => void): void {
  followers.set(record, [...(followers.get(record) ?? []), act]);
}

/** Called by getters over such a record: a template or `computed()` that reads them subscribes to its changes. */
export function trackRecord(record: RecordName): void {
  revisionObserver.read(record);
}

/** Called where a change enters the window: by a message, a callback or a server's reply. Never by a getter. */
export function recordChanged(record: RecordName): void {
  revisionObserver.changed(record);
  followers.get(record)?.forEach(act => act());
}

/** For what acts and does not show: a component whose `effect()` calls it is not run again when a record changes. */
export function withoutTracking<Result>(run: () => Result): Result {
  return revisionObserver.ignore(run);
}
