import { effect, signal, type Signal } from '@angular/core';

/** True once something has been under way for longer than that. */
export function takesLong(isUnderWay: () => boolean, patienceMs: number): Signal<boolean> {
  const isLong = signal(false);
  effect(onCleanup => {
    isLong.set(false);
    if (!isUnderWay()) return;
    const timer = setTimeout(() => isLong.set(true), patienceMs);
    onCleanup(() => clearTimeout(timer));
  });
  return isLong.asReadonly();
}
