import { linkedSignal, type Signal } from '@angular/core';

/** For what a page hands over once: the first value that there is counts, also when the element has been there before. */
export function firstValue<Value>(source: () => Value | undefined): Signal<Value | undefined> {
  return linkedSignal<Value | undefined, Value | undefined>({ source, computation: (value, previous) => previous?.value ?? value });
}
