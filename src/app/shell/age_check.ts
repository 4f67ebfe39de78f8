import { computed, inject, Injectable } from '@angular/core';
import { ANALYTICS_DISPATCHER } from '../../common/services/page_services';
import { AppConfigService } from '../config/app_config_service';
import { AppShell } from './app_shell';
import { ScreenNav } from './screen_nav';

/** Asks whoever isn't signed in for his age, once in each start of the app. Nothing is stored, so the next start asks again. */
@Injectable({ providedIn: 'root' })
export class AgeCheck {
  private readonly config = inject(AppConfigService);
  private readonly shell = inject(AppShell);
  private readonly nav = inject(ScreenNav);
  private readonly analytics = inject(ANALYTICS_DISPATCHER);

  /** The question stands over the app. A lost network takes its place, and the app then begins again. */
  readonly isAsking = computed(() => this.shell.lock() === 'ageQuestion');
  #isOldEnough = false;
  #decide: (isOldEnough: boolean) => void = () => undefined;

  mustAsk(): boolean {
    return !this.#isOldEnough && this.config.shows('age_verification') && this.config.age().enable;
  }

  /** Resolves when the shopper has answered. Until he says yes there is no way on. */
  ask(): Promise<boolean> {
    this.shell.lock.set('ageQuestion');
    this.analytics.trackEvent('ageCheck', 'noCustomer');
    this.analytics.trackView('age_check', 'age_check');
    return new Promise(resolve => (this.#decide = resolve));
  }

  answer(isOldEnough: boolean): void {
    this.#isOldEnough = isOldEnough;
    this.analytics.trackEvent('ageCheck', isOldEnough ? 'validAge' : 'invalidAge');
    this.shell.lock.set(isOldEnough ? undefined : 'under21');
    if (!isOldEnough) {
      this.analytics.trackView('Under21', 'under_21');
      void this.nav.open('under21', {}, { startsAnew: true });
    }
    this.#decide(isOldEnough);
  }
}
