import { afterNextRender, DestroyRef, ElementRef, EnvironmentInjector, inject } from '@angular/core';

/**
 * For a form that stands in the place of a list and goes when its work is done. The focus would fall to the top of the page;
 * it goes to the first button of what has come instead. Called in the form's constructor.
 */
export function returnFocusAfterwards(): void {
  const form = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const injector = inject(EnvironmentInjector);
  let place: HTMLElement | null = null;
  // A form that nobody has touched had no focus to lose.
  form.addEventListener('focusin', () => (place = form.parentElement));
  inject(DestroyRef).onDestroy(() => {
    if (!place) return;
    const goOn = () => {
      if (document.activeElement === document.body) place!.querySelector<HTMLElement>('button:enabled, a[href]')?.focus({ preventScroll: true });
    };
    afterNextRender(goOn, { injector });
  });
}
