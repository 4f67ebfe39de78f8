import { afterNextRender, Component, createComponent, Directive, ElementRef, EnvironmentInjector, inject, Injectable, signal, ViewEncapsulation } from '@angular/core';

/**
 * The colours of `Themed` for a component that opens no overlay. It brings the style sheet alone and nothing of the
 * component kit, which would keep the first product on a merchant's page waiting.
 */
@Directive({ host: { class: 'ov-theme', '[class.ov-on-dark]': 'isOnDark()' } })
export class MerchantColors {
  protected readonly isOnDark = signal(false);

  constructor() {
    inject(ThemeStylesLoader);
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // Its surroundings tell: to read the new element itself, the browser would have to style the whole page at once.
    afterNextRender({ read: () => this.isOnDark.set(hasLightText(host.parentElement ?? host)) });
  }
}

@Component({ selector: 'ov-theme-styles', template: '', styleUrl: './theme.scss', encapsulation: ViewEncapsulation.None })
class ThemeStyles {}

/** Styles stay in the page as long as a component that brought them lives, so one is made and kept. */
@Injectable({ providedIn: 'root' })
class ThemeStylesLoader {
  constructor() {
    createComponent(ThemeStyles, { environmentInjector: inject(EnvironmentInjector) });
  }
}

export function hasLightText(element: HTMLElement): boolean {
  const [red, green, blue] = getComputedStyle(element).color.match(/^rgba?\((\d+), (\d+), (\d+)/)?.slice(1).map(Number) ?? [0, 0, 0];
  return 0.299 * red! + 0.587 * green! + 0.114 * blue! > 140;
}
