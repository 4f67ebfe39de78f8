import { Component, inject } from '@angular/core';
import { SHOWN_VIEW } from './screen_outlet';

/** Set by the Angular build; false in production. */
declare const ngDevMode: unknown;

/** Tells a developer, and no shopper, that a screen has no component yet. */
@Component({
  selector: 'ov-missing-screen',
  template: `
    @if (isDevelopment) {
      <p role="status">The screen "{{ name }}" is not built yet.</p>
    }
  `,
  styles: `
    p {
      margin: 24px;
      text-align: center;
    }
  `,
})
export class MissingScreen {
  protected readonly isDevelopment = typeof ngDevMode === 'undefined' || !!ngDevMode;
  protected readonly name = inject(SHOWN_VIEW).name;
}
