import { Component } from '@angular/core';

/** Turns while something is on its way; as large as the text around it unless told otherwise by `font-size`. */
@Component({
  selector: 'ov-spinner',
  template: '',
  styles: `
    :host {
      display: inline-block;
      box-sizing: border-box;
      width: 1em;
      height: 1em;
      border: max(2px, 0.1em) solid var(--ov-line, #ddd);
      border-block-start-color: var(--ov-action-text, currentcolor);
      border-radius: 50%;
      vertical-align: -0.125em;
      animation: ov-turn 0.9s linear infinite;
    }
    @keyframes ov-turn {
      to {
        rotate: 1turn;
      }
    }
  `,
  host: { role: 'progressbar', 'aria-label': 'Loading' },
})
export class Spinner {}
