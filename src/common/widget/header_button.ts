import { Component, input } from '@angular/core';

/**
 * A button in the bar over a screen, with an icon or a word. It looks like the component kit's, which would keep the first
 * screen waiting: the bar is there before anything else.
 */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector -- it stays a button, with all that browsers do for one
  selector: 'button[ovHeaderButton]',
  template: '<ng-content />',
  styles: `
    /* The attribute weighs more than what foreign_styles.scss says of bare buttons. */
    :host([ovHeaderButton]) {
      position: relative;
      display: inline-flex;
      flex: none;
      align-items: center;
      justify-content: center;
      box-sizing: border-box;
      min-width: 48px;
      height: 48px;
      margin: 0;
      padding: 0 12px;
      overflow: hidden;
      border: 0;
      border-radius: 24px;
      background: none;
      color: inherit;
      font: inherit;
      font-size: 16px;
      line-height: 1;
      cursor: pointer;
      -webkit-tap-highlight-color: transparent;
    }
    :host([ovHeaderButton].is-word) {
      height: 44px;
      font-size: 14px;
      font-weight: 500;
    }
    :host::before {
      position: absolute;
      inset: 0;
      background: currentcolor;
      content: '';
      opacity: 0;
      transition: opacity 0.15s;
    }
    @media (hover: hover) {
      :host(:hover:enabled)::before {
        opacity: 0.08;
      }
    }
    :host(:focus-visible) {
      outline: 2px solid currentcolor;
      outline-offset: -4px;
    }
    :host(:active:enabled)::before {
      opacity: 0.12;
    }
    :host(:disabled) {
      opacity: 0.38;
      cursor: default;
    }
  `,
  host: { '[class.is-word]': 'ovHeaderButton() === "word"' },
})
export class HeaderButton {
  readonly ovHeaderButton = input<'' | 'word'>('');
}
