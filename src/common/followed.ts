import { signal } from '@angular/core';
import { type Revision } from '../platform/records/revision';

/** A record of the plain layer for components: a template or `computed()` that asks it anything follows its changes. */
export function followed<Record extends object>(record: Record, ...revisions: Revision[]): Record {
  const changes = signal(0);
  for (const revision of revisions) revision.subscribe(() => changes.update(count => count + 1));
  return new Proxy(record, {
    get(target, name) {
      changes();
      const member = Reflect.get(target, name, target) as unknown;
      return typeof member === 'function' ? (member.bind(target) as unknown) : member;
    },
    // A setter finds its private fields on the record only.
    set: (target, name, value) => Reflect.set(target, name, value, target),
  });
}
