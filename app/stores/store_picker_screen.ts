import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { type MerchantRecord } from '../../web_platform/records/merchant_model';
import { AppConfigService } from '../config/app_config_service';
import { AppShell } from '../shell/app_shell';
import { AppStart } from '../shell/app_start';
import { ScreenNav } from '../shell/screen_nav';

/** The stores of a chain's app. */
@Component({
  selector: 'ov-store-picker-screen',
  imports: [MatButton],
  template: `
    <h2>Welcome To {{ config.merchantName() }}</h2>
    <ul>
      @for (store of config.stores(); track store.id) {
        <li>
          <button type="button" [attr.aria-current]="store.id === shell.merchant()?.id ? 'true' : null" (click)="start.changeMerchant(store.id)">
            <b>{{ store.merchant.name }}</b>
            <span>{{ addressOf(store.merchant) }}</span>
          </button>
        </li>
      }
    </ul>
    @if (shell.merchant()) {
      <button type="button" matButton (click)="nav.open('core.views')">Close</button>
    }
  `,
  styles: `
    :host {
      display: block;
      max-width: 560px;
      margin: 0 auto;
      padding: 24px 16px;
      text-align: center;
    }
    ul {
      display: grid;
      gap: 12px;
      margin: 24px 0;
      padding: 0;
      list-style: none;
    }
    li button {
      display: grid;
      gap: 4px;
      width: 100%;
      padding: 16px;
      border: 1px solid var(--ov-line);
      border-radius: 12px;
      background: none;
      color: inherit;
      font: inherit;
      text-align: start;
      cursor: pointer;
    }
    li button[aria-current] {
      border-color: var(--ov-action-text);
      background: var(--ov-action-tint);
    }
    span {
      color: var(--ov-text-quiet);
      font-size: 14px;
    }
  `,
})
export class StorePickerScreen {
  protected readonly config = inject(AppConfigService);
  protected readonly shell = inject(AppShell);
  protected readonly start = inject(AppStart);
  protected readonly nav = inject(ScreenNav);

  protected addressOf({ address }: MerchantRecord): string | undefined {
    return (address as { full_address?: string } | undefined)?.full_address;
  }
}
