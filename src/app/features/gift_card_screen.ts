import { Component, inject } from '@angular/core';
import { GiftCard } from '../../modules/gift_cards/gift_card';
import { AppShell } from '../shell/app_shell';

@Component({ selector: 'ov-gift-card-screen', imports: [GiftCard], template: `<ov-gift-card [merchantId]="shell.merchant()?.id" />` })
export class GiftCardScreen {
  protected readonly shell = inject(AppShell);
}
