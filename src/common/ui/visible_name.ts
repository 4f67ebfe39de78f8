import { afterNextRender, booleanAttribute, Directive, ElementRef, inject, input } from '@angular/core';

let names = 0;

/**
 * The words that everybody sees on a button or a link are its name, too: people hear them, and say them to press it. Its
 * `aria-label` stays for scripts that find it by that.
 *
 *     <button aria-label="sign-in"><span ovVisibleName>Login</span></button>
 */
@Directive({ selector: '[ovVisibleName]', host: { '[id]': 'id', style: 'display: contents' } })
export class VisibleName {
  protected readonly id = `ov-name-${names++}`;

  /** The label says what the words are about, and is heard before them. */
  readonly keepsLabel = input(false, { transform: booleanAttribute });

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterNextRender({
      write: () => {
        const control = element.closest('button, a');
        if (!control?.hasAttribute('aria-label')) return;
        if (this.keepsLabel()) control.id ||= `${this.id}-of`;
        control.setAttribute('aria-labelledby', this.keepsLabel() ? `${control.id} ${this.id}` : this.id);
      },
    });
  }
}
