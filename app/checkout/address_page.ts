import { Component, inject, input, output } from '@angular/core';
import { CustomerAddress } from '../../scripts/common/address_book/customer_address';
import { AppShell } from '../shell/app_shell';
import { ScreenNav } from '../shell/screen_nav';
import { SHOWN_VIEW } from '../shell/screen_outlet';

/** The customer's addresses over a screen of the app or the framed cart. Only the account doesn't have one chosen. */
@Component({
  selector: 'ov-address-page',
  imports: [CustomerAddress],
  template: ` <ov-customer-address [shouldShowSelect]="isChoice" [addressState]="modalState()" [merchant]="shell.merchant()" (closed)="close()" /> `,
  styles: `
    :host {
      display: block;
    }
    /* A page that slides up has a margin of its own. */
    :host(.is-screen) {
      padding: 16px;
    }
  `,
  host: { '[class.is-screen]': '!!ownView' },
})
export class AddressPage {
  protected readonly shell = inject(AppShell);
  private readonly nav = inject(ScreenNav);
  /** Unless it slides up over another screen, it is one itself. */
  protected readonly ownView = inject(SHOWN_VIEW, { optional: true });
  protected readonly isChoice = this.nav.current()?.name !== 'profile';

  readonly modalState = input<'Payment' | 'Billing'>();
  readonly closed = output();

  protected close(): void {
    if (this.ownView) this.nav.backTo(this.nav.views().at(-2));
    this.closed.emit();
  }
}
