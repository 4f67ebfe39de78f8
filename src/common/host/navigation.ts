import { inject, Injectable } from '@angular/core';
import { ElementsConfigManager } from '../../platform/configuration/elements_config_manager';
import { leavePage } from '../../platform/runtime/layers';
import { leaveSignIn } from '../../platform/runtime/page_utilities';
import { openableAddress, openWindow } from '../openable_address';

/** The one way in which elements leave the page. */
@Injectable({ providedIn: 'root' })
export class Navigation {
  private readonly configManager = inject(ElementsConfigManager);

  goTo(address: unknown): void {
    const target = openableAddress(address);
    if (target) window.location.assign(target);
  }

  /** Back leads past this page: its address names what the shopper no longer wants. */
  goInPlace(address: string): void {
    leavePage(() => window.location.replace(address));
  }

  openWindow(address: unknown): void {
    if (!this.configManager.isMobileApp) return openWindow(address);
    const target = openableAddress(address);
    // The phone's browser; the app has no window beside its own.
    if (target) window.open(target, '_system', 'noopener');
  }

  reload(): void {
    window.location.reload();
  }

  /** Leads to the page of this site that the shopper came from, else to its front page. */
  leaveSignIn(): void {
    leaveSignIn();
  }
}
