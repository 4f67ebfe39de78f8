import { Component, inject } from '@angular/core';
import { Icon } from '../../common/ui/icon/icon';
import { AppShell } from '../shell/app_shell';
import { BottomMenuService } from './bottom_menu_service';
import { glyphOf } from './menu_tab';
import { VisibleName } from '../../common/ui/visible_name';

@Component({
  selector: 'ov-bottom-menu',
  imports: [VisibleName, Icon],
  template: `
    <nav id="main-footer" class="ov-header-background" aria-label="Shortcuts">
      @for (tab of menu.tabs(); track tab.name) {
        <button
          type="button"
          class="ov-tab"
          [class.active]="tab.name === menu.activeTab()"
          [class.divider]="tab.divider"
          [attr.aria-label]="'side-menu-' + tab.name"
          [attr.aria-current]="tab.name === menu.activeTab() ? 'page' : null"
          (click)="menu.switchItem(tab.name)"
        >
          <span ovVisibleName
            ><ov-icon class="ov-tab-icon" [path]="glyphOf(tab)" />
            {{ tab.title }}
            @if (tab.name === 'checkout' && shell.itemsInCart()) {
              <span class="count-badge ov-tab-badge" translate="no">{{ shell.itemsInCart() }}</span>
            }
          </span>
        </button>
      }
    </nav>
  `,
  styleUrls: ['./count_badge.css', './bottom_menu.css'],
})
export class BottomMenu {
  protected readonly menu = inject(BottomMenuService);
  protected readonly shell = inject(AppShell);
  protected readonly glyphOf = glyphOf;
}
