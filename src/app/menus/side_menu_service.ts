import { computed, inject, Injectable, signal } from '@angular/core';
import { AppConfigService } from '../config/app_config_service';
import { AppShell } from '../shell/app_shell';
import { shownTabs } from './shown_tabs';
import { TabMenu } from './tab_menu';

@Injectable({ providedIn: 'root' })
export class SideMenuService extends TabMenu {
  private readonly config = inject(AppConfigService);
  private readonly shell = inject(AppShell);

  override readonly tabs = computed(() =>
    shownTabs(this.config.sideMenu(), {
      merchant: this.shell.merchant(),
      isMultiStoreApp: this.config.isMultiStoreApp(),
      hidden: this.shell.hasSignedOut() ? ['giftCard'] : [],
    }),
  );
  private readonly wantsOpen = signal(false);
  /** The menu is never open while the app is locked. */
  readonly isOpen = computed(() => this.wantsOpen() && !this.shell.isLocked());

  toggleLeft(): void {
    this.wantsOpen.set(!this.isOpen());
  }

  closeLeft(): void {
    this.wantsOpen.set(false);
  }

  switchTab(name: string): void {
    this.closeLeft();
    this.open(name, 'SideMenu_');
  }
}
