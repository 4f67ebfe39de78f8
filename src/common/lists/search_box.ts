import { Component, input, output } from '@angular/core';
import { mdiMagnify } from '@mdi/js';
import { Icon } from '../ui/icon/icon';

@Component({
  selector: 'ov-profile-page-search',
  imports: [Icon],
  template: `
    <ov-icon [path]="icon" />
    <input
      #field
      class="ov-search-field"
      type="search"
      autocorrect="off"
      spellcheck="false"
      [placeholder]="placeholder()"
      [attr.aria-label]="placeholder()"
      [value]="value()"
      (input)="valueChange.emit(field.value)"
    />
  `,
  styles: `
    :host {
      display: flex;
      gap: 8px;
      align-items: center;
      box-sizing: border-box;
      max-width: 420px;
      height: 44px;
      padding: 0 16px;
      border: 1px solid var(--ov-line);
      border-radius: 22px;
      color: var(--ov-text-quiet);
    }
    :host:focus-within {
      border-color: var(--ov-action-text);
      outline: 1px solid var(--ov-action-text);
    }
    /* Twice, to outweigh sites that draw an icon of their own into search fields. */
    .ov-search-field.ov-search-field {
      flex: 1;
      min-width: 0;
      height: 100%;
      margin: 0;
      padding: 0;
      border: 0;
      outline: 0;
      background: none;
      box-shadow: none;
      color: var(--ov-text);
      font: inherit;
      font-size: 16px;
      line-height: 24px;
    }
  `,
})
export class ProfilePageSearchComponent {
  readonly placeholder = input('');
  readonly value = input('');
  /** The text after every keystroke; the lists wait themselves. */
  readonly valueChange = output<string>();

  protected readonly icon = mdiMagnify;
}
