import { afterNextRender, DestroyRef, ElementRef, EnvironmentInjector, inject } from '@angular/core';

/**
 * For a form that stands in the place of a list and goes when its work is done. The focus would fall to the top of the page;
 * it goes to what is chosen in the list that has come instead, where a second press of Enter changes nothing, or to the list's
 * first button. Called in the form's constructor.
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
      if (document.activeElement !== document.body) return;
      const buttons = ['[aria-pressed=true]:enabled', 'button:enabled, a[href]'].map(kind => place!.querySelector<HTMLElement>(kind));
      buttons.find(Boolean)?.focus({ preventScroll: true });
    };
    afterNextRender(goOn, { injector });
  });
}
