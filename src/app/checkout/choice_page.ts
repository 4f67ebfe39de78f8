import { Directive, inject, output } from '@angular/core';
import { AppShell } from '../shell/app_shell';
import { ScreenNav } from '../shell/screen_nav';
import { SHOWN_VIEW } from '../shell/screen_outlet';

/** What belongs to the customer, to choose from: a page that slides up over another screen, or a screen itself. */
@Directive({ host: { '[class.is-screen]': '!!ownView' } })
export abstract class ChoicePage {
  protected readonly shell = inject(AppShell);
  private readonly nav = inject(ScreenNav);
  protected readonly ownView = inject(SHOWN_VIEW, { optional: true });
  /** The account only shows what there is. */
  protected readonly isChoice = this.nav.current()?.name !== 'profile';

  readonly closed = output();

  protected close(): void {
    if (this.ownView) this.nav.backTo(this.nav.views().at(-2));
    this.closed.emit();
  }
}
