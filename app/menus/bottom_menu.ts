import { Component, computed, inject, InjectionToken, type Signal } from '@angular/core';
import { Icon } from '../../scripts/common/ui/icon/icon';
import { AppShell } from '../shell/app_shell';

export interface MenuTab {
  /** Where it leads: a screen's name, or an action of the menu. */
  name: string;
  title: string;
  /** An export of `@mdi/js`. */
  icon: string;
  show: boolean;
  position: number;
  active?: boolean;
  /** A line follows. */
  divider?: boolean;
}

/** The app's menu, as its configuration describes it. */
export interface BottomMenuTabs {
  readonly tabs: Signal<readonly MenuTab[]>;
  switchItem(name: string): void;
}

export const BOTTOM_MENU = new InjectionToken<BottomMenuTabs>('BOTTOM_MENU');

@Component({
  selector: 'ov-bottom-menu',
  imports: [Icon],
  template: `
    <nav id="main-footer" class="ov-header-background" aria-label="Main menu">
      @for (tab of tabs(); track tab.name) {
        <button
          type="button"
          class="ov-tab"
          [class.active]="tab.active"
          [class.divider]="tab.divider"
          [attr.aria-label]="'side-menu-' + tab.name"
          [attr.aria-current]="tab.active ? 'page' : null"
          (click)="menu.switchItem(tab.name)"
        >
          <ov-icon class="ov-tab-icon" [path]="tab.icon" />
          {{ tab.title }}
          @if (tab.name === 'checkout' && shell.itemsInCart()) {
            <span class="ov-tab-badge">{{ shell.itemsInCart() }}</span>
          }
        </button>
      }
    </nav>
  `,
  styleUrl: './bottom_menu.css',
})
export class BottomMenu {
  protected readonly menu = inject(BOTTOM_MENU);
  protected readonly shell = inject(AppShell);
  protected readonly tabs = computed(() =>
    this.menu
      .tabs()
      .filter(tab => tab.show)
      .toSorted((one, other) => one.position - other.position),
  );
}
