import { Component, input } from '@angular/core';

/**
 * A decorative icon in the colour and size of the text around it; the control that holds it carries the name.
 * `path` is an export of `@mdi/js`: `<ov-icon [path]="mdiHeart" />`.
 */
@Component({
  selector: 'ov-icon',
  template: '<svg viewBox="0 0 24 24"><path [attr.d]="path()" /></svg>',
  styles: `
    :host {
      display: inline-flex;
      flex: none;
      width: 1.5em;
      height: 1.5em;
    }
    svg {
      width: 100%;
      height: 100%;
      fill: currentcolor;
    }
  `,
  host: { 'aria-hidden': 'true' },
})
export class Icon {
  readonly path = input.required<string>();
}
