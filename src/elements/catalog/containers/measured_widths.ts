import { afterNextRender, EnvironmentInjector, inject, Injectable, signal, untracked, type Signal, type WritableSignal } from '@angular/core';

/**
 * The widths of the elements that tiles are sized against. Each is read once after it has been drawn and then whenever
 * the browser reports a change; whoever sizes a tile reads a signal.
 */
@Injectable({ providedIn: 'root' })
export class MeasuredWidths {
  private readonly injector = inject(EnvironmentInjector);
  private readonly widths = new WeakMap<Element, WritableSignal<number>>();
  private readonly observer =
    'ResizeObserver' in window ? new ResizeObserver(entries => entries.forEach(({ target }) => this.measure(target as HTMLElement))) : undefined;

  /** The width in pixels; 0 until the element has been measured. */
  widthOf(element: HTMLElement): Signal<number> {
    let width = this.widths.get(element);
    if (!width) {
      width = signal(0);
      this.widths.set(element, width);
      this.observer?.observe(element);
      untracked(() => afterNextRender({ read: () => this.measure(element) }, { injector: this.injector }));
    }
    return width;
  }

  forget(element: HTMLElement): void {
    this.observer?.unobserve(element);
    this.widths.delete(element);
  }

  private measure(element: HTMLElement): void {
    // An element behind another screen has none, and is as wide as before when the shopper comes back.
    if (element.offsetWidth) this.widths.get(element)?.set(element.offsetWidth);
  }
}
