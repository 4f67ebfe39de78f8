import { Component, effect, inject } from '@angular/core';
import { MERCHANT_PAGE } from './merchant_page';
import { ScreenNav } from './screen_nav';
import { ScreenOutlet } from './screen_outlet';

/** The frame of every browsing and side-menu screen. */
@Component({ selector: 'ov-core-screen', imports: [ScreenOutlet], template: `<ov-screens within="core" />` })
export class CoreScreen {
  constructor() {
    const nav = inject(ScreenNav);
    if (inject(MERCHANT_PAGE)) return;
    // Content may name the frame and mean the home in it.
    effect(() => {
      if (nav.current()?.name === 'core') void nav.open('core.views', {}, { replaces: true });
    });
  }
}
