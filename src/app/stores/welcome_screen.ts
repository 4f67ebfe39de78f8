import { Component, inject } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { mdiBottleWine, mdiClose, mdiStore } from '@mdi/js';
import { Icon } from '../../common/ui/icon/icon';
import { AppConfigService } from '../config/app_config_service';
import { AppShell } from '../shell/app_shell';
import { ScreenNav } from '../shell/screen_nav';
import { StoreChoice } from './store_choice';

/** Two ways into a chain's app: by a bottle, or by a store. */
@Component({
  selector: 'ov-welcome-screen',
  imports: [Icon, MatIconButton],
  template: `
    <div class="bar">
      @if (shell.merchant()) {
        <button type="button" matIconButton aria-label="Close" (click)="choice.close()"><ov-icon [path]="icons.mdiClose" /></button>
      }
    </div>
    <h1>
      <span>Welcome To</span>
      {{ config.merchantName() }}
    </h1>
    <div class="choices">
      <button type="button" class="choice" (click)="searchProduct()"><ov-icon [path]="icons.mdiBottleWine" />Search for a product</button>
      <button type="button" class="choice" (click)="nav.open('multistore.location')"><ov-icon [path]="icons.mdiStore" />Choose my store</button>
    </div>
  `,
  styleUrl: './big_choice.css',
  styles: `
    :host {
      display: block;
      box-sizing: border-box;
      max-width: 560px;
      min-height: 100%;
      margin: 0 auto;
      padding: 0 16px 24px;
    }
    .bar {
      display: flex;
      align-items: center;
      min-height: 52px;
      margin: 0 -12px;
    }
    h1 {
      margin: 32px 0 40px;
      font-size: 28px;
      font-weight: 700;
      line-height: 36px;
      text-align: center;
      overflow-wrap: anywhere;
    }
    h1 span {
      display: block;
      color: var(--ov-text-quiet);
      font-size: 17px;
      font-weight: 400;
      line-height: 24px;
    }
  `,
})
export class WelcomeScreen {
  protected readonly config = inject(AppConfigService);
  protected readonly shell = inject(AppShell);
  protected readonly nav = inject(ScreenNav);
  protected readonly choice = inject(StoreChoice);
  protected readonly icons = { mdiBottleWine, mdiClose, mdiStore };
  #searches = 0;

  protected searchProduct(): void {
    void this.nav.open('multistore.productSearch', { __refresher: ++this.#searches });
  }
}
