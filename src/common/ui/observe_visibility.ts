import { afterNextRender, DestroyRef, Directive, ElementRef, inject, input, output } from '@angular/core';

/** Tells once that its element has been scrolled into view and is wholly visible `debounceTime` later. */
@Directive({ selector: '[observeVisibility]' })
export class ObserveVisibilityDirective {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** The time in milliseconds. */
  readonly debounceTime = input(0);
  readonly threshold = input(1);
  readonly visible = output<HTMLElement>();

  readonly #timers = new Set<ReturnType<typeof setTimeout>>();
  #observers: IntersectionObserver[] = [];

  constructor() {
    afterNextRender(() => {
      this.#observe({ threshold: this.threshold() }, ({ isIntersecting }) => {
        if (isIntersecting) this.#checkLater();
      });
    });
    inject(DestroyRef).onDestroy(() => this.#stop());
  }

  #checkLater(): void {
    const timer = setTimeout(() => {
      this.#timers.delete(timer);
      const check = this.#observe({}, ({ intersectionRatio }) => {
        check.disconnect();
        if (intersectionRatio !== 1) return;
        this.#stop();
        this.visible.emit(this.element);
      });
    }, this.debounceTime());
    this.#timers.add(timer);
  }

  #observe(options: IntersectionObserverInit, onEntry: (entry: IntersectionObserverEntry) => void): IntersectionObserver {
    const observer = new IntersectionObserver(entries => entries.forEach(onEntry), options);
    observer.observe(this.element);
    this.#observers.push(observer);
    return observer;
  }

  #stop(): void {
    this.#observers.forEach(observer => observer.disconnect());
    this.#observers = [];
    this.#timers.forEach(clearTimeout);
    this.#timers.clear();
  }
}
