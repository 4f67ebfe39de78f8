import { inject, Injectable } from '@angular/core';
import { PHONE } from '../bridge/phone';
import { AppShell } from './app_shell';
import { ScreenNav } from './screen_nav';

/** The network often comes and goes a few times before it stays. */
const STEADY_MS = 1000;
/** From one network to the next a phone has none for a moment. What the shopper is doing would be lost with the screen. */
const GONE_MS = 3000;

/** No network, or a server that fails the app: a screen of its own, and no way past it. */
@Injectable({ providedIn: 'root' })
export class OfflineService {
  private readonly phone = inject(PHONE);
  private readonly shell = inject(AppShell);
  private readonly nav = inject(ScreenNav);

  /** A browser says for itself when it has no network. */
  watch(): void {
    if (!this.phone.info) return;
    let settling: ReturnType<typeof setTimeout> | undefined;
    this.phone.network.onChange(isOnline => {
      clearTimeout(settling);
      settling = isOnline ? setTimeout(() => this.comeBack(), STEADY_MS) : setTimeout(() => this.goOffline(), GONE_MS);
    });
    void this.checkConnection();
  }

  async checkConnection(): Promise<void> {
    if (await this.phone.network.isOnline()) this.comeBack();
    else this.goOffline();
  }

  systemIsDown(): void {
    this.shell.lock.set('systemDown');
    void this.nav.open('systemDown', {}, { startsAnew: true }).then(() => this.phone.hideSplash?.());
  }

  /** The app begins again, with everything loaded anew. */
  resetApp(): void {
    location.reload();
  }

  private goOffline(): void {
    this.shell.lock.set('offline');
    void this.nav.open('offline', {}, { startsAnew: true }).then(() => this.phone.hideSplash?.());
  }

  private comeBack(): void {
    if (this.shell.lock() === 'offline') this.resetApp();
  }
}
