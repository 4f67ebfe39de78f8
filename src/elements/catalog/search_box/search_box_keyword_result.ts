import { Component, input } from '@angular/core';
import { mdiMagnify } from '@mdi/js';
import { Icon } from '../../../common/ui/icon/icon';
import { type KeywordResult } from './search_preview';

@Component({
  selector: 'ov-search-box-keyword-result',
  imports: [Icon],
  template: `
    <a class="ov-found search-result search-result-type-keyword" tabindex="0" [attr.href]="result().url" [attr.aria-label]="'Search for ' + result().name">
      <ov-icon [path]="magnifier" /> {{ result().name }}
    </a>
  `,
  styleUrl: './row.css',
})
export class SearchBoxKeywordResultComponent {
  readonly result = input.required<KeywordResult>();
  protected readonly magnifier = mdiMagnify;
}
