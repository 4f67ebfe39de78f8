import { Component, inject, input, output } from '@angular/core';
import { type PaymentMethod } from '../../web_platform/records/payment_method';
import { CustomerCreditCards } from '../../scripts/common/payments/saved/customer_credit_cards';
import { AppShell } from '../shell/app_shell';
import { ScreenNav } from '../shell/screen_nav';
import { SHOWN_VIEW } from '../shell/screen_outlet';
import { ApplePay } from './payment/apple_pay';

/** The customer's cards over a screen of the app or the framed cart. What is chosen there pays the order in progress. */
@Component({
  selector: 'ov-card-page',
  imports: [CustomerCreditCards],
  template: `
    <ov-customer-credit-cards
      [shouldShowSelect]="isChoice"
      [allowApplePay]="applePay.isOffered"
      [chosenToken]="chosenToken() ?? shell.pickedCard()?.token"
      [merchant]="shell.merchant()"
      (closed)="pick($event)"
    />
  `,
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
export class CardPage {
  protected readonly applePay = inject(ApplePay);
  protected readonly shell = inject(AppShell);
  private readonly nav = inject(ScreenNav);
  /** Unless it slides up over another screen, it is one itself. */
  protected readonly ownView = inject(SHOWN_VIEW, { optional: true });
  protected readonly isChoice = this.nav.current()?.name !== 'profile';

  /** Of the card that pays until another is chosen. */
  readonly chosenToken = input<string>();
  readonly closed = output();

  protected pick(chosen: PaymentMethod | 'applePay' | undefined): void {
    if (this.isChoice && chosen) this.shell.pickedCard.set(chosen === 'applePay' ? this.applePay.choice() : chosen);
    this.close();
  }

  private close(): void {
    if (this.ownView) this.nav.backTo(this.nav.views().at(-2));
    this.closed.emit();
  }
}
