/*
 * Opens an address in this tab or a new one, or reloads the page. Addresses pass through
 * openableAddress first, and when it gives nothing, nothing happens.
 */
import { Injectable } from '@angular/core';
import { openableAddress } from '../../../common/openable_address';

/** The one way in which elements leave the page. */
@Injectable({ providedIn: 'root' })
export class Navigation {
  goTo(address: unknown): void {
    const target = openableAddress(address);
    if (target) window.location.assign(target);
  }

  openWindow(address: unknown): void {
    const target = openableAddress(address);
    // With noopener the new page gets no window.opener to reach back through.
    if (target) window.open(target, '_blank', 'noopener');
  }

  reload(): void {
    window.location.reload();
  }
}
