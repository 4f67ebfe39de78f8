import { Component, type ElementRef, signal, viewChild } from '@angular/core';
import { mdiChevronDown } from '@mdi/js';
import { ClickOutsideDirective } from '../../../common/ui/click_outside';
import { Icon } from '../../../common/ui/icon/icon';
import { searchAnew } from './result_page';
import { SORT_ORDERS } from './sort_orders';
import { VisibleName } from '../../../common/ui/visible_name';

/** Links to the same search in another order. */
@Component({
  selector: 'ov-sort-menu',
  imports: [VisibleName, ClickOutsideDirective, Icon],
  template: `
    <span class="ov-sort-label">Sort By</span>
    <div #menu class="ov-sort-menu">
      <button #opener type="button" class="ov-sort-button" aria-label="Sort options" [attr.aria-expanded]="isOpen()" (click)="isOpen.set(!isOpen())">
        <span ovVisibleName keepsLabel>{{ current.label }} <ov-icon [path]="chevron" /></span>
      </button>
      @if (isOpen()) {
        <ul class="ov-sort-list" (clickOutside)="isOpen.set(false)" [ignoredElements]="[menu]">
          @for (option of sortParams; track option.order) {
            <li class="ov-sort-item">
              <a class="ov-sort-link" [attr.href]="option.url" [attr.aria-current]="option === current ? 'true' : null" (click)="isOpen.set(false)">{{
                option.label
              }}</a>
            </li>
          }
        </ul>
      }
    </div>
  `,
  styleUrl: './sort_menu.css',
  host: { '(keydown.escape)': 'close()' },
})
export class SortMenu {
  protected readonly chevron = mdiChevronDown;
  private readonly opener = viewChild.required<ElementRef<HTMLElement>>('opener');
  protected readonly isOpen = signal(false);
  protected readonly sortParams = SORT_ORDERS.map(option => ({
    ...option,
    url: searchAnew(window.location.href, params => params.set('order', option.order)),
  }));
  protected readonly current = this.sortParams.find(({ order }) => order === new URL(window.location.href).searchParams.get('order')) ?? this.sortParams[0]!;

  protected close(): void {
    if (!this.isOpen()) return;
    this.isOpen.set(false);
    this.opener().nativeElement.focus();
  }
}
