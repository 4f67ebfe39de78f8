import { afterNextRender, Component, DestroyRef, type ElementRef, inject, output, viewChild } from '@angular/core';
import { mdiMagnify } from '@mdi/js';
import { getQueryStringParam } from '../../../platform/runtime/url_utilities';
import { cleanValue } from '../../../platform/runtime/search_address';
import { Icon } from '../../../common/ui/icon/icon';

const TYPING_PAUSE_MS = 100;

@Component({
  selector: 'ov-search-box-input',
  imports: [Icon],
  template: `
    <form class="ov-search-form" role="search" (submit)="submit($event)">
      <input
        #field
        type="search"
        class="ov-search-field"
        placeholder="Search..."
        aria-label="Search"
        data-hook="search-box-input"
        autocomplete="off"
        autocapitalize="off"
        autocorrect="off"
        spellcheck="false"
        enterkeyhint="search"
        (input)="typed()"
        (keyup.escape)="clear()"
        (keyup.arrowdown)="focusOnResult.emit()"
      />
      <button class="ov-search-button" aria-label="Search" data-hook="search-box-icon"><ov-icon [path]="magnifier" /></button>
    </form>
  `,
  styleUrl: './search_box_input.css',
})
export class SearchBoxInputComponent {
  readonly newInput = output<string>();
  /** The encoded text. */
  readonly directSearch = output<string>();
  readonly focusOnResult = output();

  protected readonly magnifier = mdiMagnify;
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');
  #pause: ReturnType<typeof setTimeout> | undefined;

  constructor() {
    // A text that was typed before the code was there stays.
    afterNextRender(() => (this.field().nativeElement.value ||= searchedText()));
    inject(DestroyRef).onDestroy(() => clearTimeout(this.#pause));
  }

  protected typed(): void {
    clearTimeout(this.#pause);
    this.#pause = setTimeout(() => this.newInput.emit(this.field().nativeElement.value), TYPING_PAUSE_MS);
  }

  protected clear(): void {
    clearTimeout(this.#pause);
    this.field().nativeElement.value = '';
  }

  protected submit(submission: Event): void {
    submission.preventDefault();
    const text = this.field().nativeElement.value;
    this.clear();
    this.directSearch.emit(encodeURIComponent(text));
  }
}

/** What the page shows the results of. */
function searchedText(): string {
  try {
    return decodeURIComponent(cleanValue(getQueryStringParam('ov-query', window.location.href) ?? ''));
  } catch {
    return ''; // a broken link; the shopper types anew
  }
}
