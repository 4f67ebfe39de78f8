import { Component, input, output } from '@angular/core';
import { mdiChevronRight } from '@mdi/js';
import { BeautifyKeyPipe } from '../../../common/texts/text_pipes';
import { Icon } from '../../../common/ui/icon/icon';

/** The groups of filters to go into, on a narrow screen. */
@Component({
  selector: 'ov-filter-titles',
  imports: [BeautifyKeyPipe, Icon],
  template: `
    @for (title of filterTitles(); track title) {
      <!-- Hosts find the rows by the label; a screen reader hears the title. -->
      <button
        type="button"
        class="ov-filter-title"
        aria-label="filter-title"
        [attr.aria-labelledby]="'ov-filter-title-' + $index"
        (click)="titleClicked.emit(title)"
      >
        <span [id]="'ov-filter-title-' + $index">{{ title | beautifyKey }}</span>
        <ov-icon [path]="chevron" />
      </button>
    }
  `,
  styles: `
    .ov-filter-title {
      display: flex;
      gap: 12px;
      align-items: center;
      justify-content: space-between;
      box-sizing: border-box;
      width: 100%;
      min-height: 52px;
      padding: 8px 0;
      border-block-end: 1px solid var(--ov-line);
      font-size: 16px;
      line-height: 24px;
      text-align: start;
    }
    .ov-filter-title:focus-visible {
      outline: var(--ov-focus, 2px solid var(--ov-action-text));
      outline-offset: 2px;
    }
    ov-icon {
      color: var(--ov-text-quiet);
      font-size: 14px;
    }
  `,
})
export class FilterTitlesComponent {
  readonly filterTitles = input.required<readonly string[]>();
  readonly titleClicked = output<string>();
  protected readonly chevron = mdiChevronRight;
}
