import { Component, inject, signal } from '@angular/core';
import { mdiHeartBroken, mdiRefresh } from '@mdi/js';
import { Icon } from '../../common/ui/icon/icon';
import { OfflineService } from './offline_service';
import { SHOWN_VIEW } from './screen_outlet';

const SPIN_MS = 3000;

/** What stands in the app's place while it can't be used, with the one way back. */
@Component({
  selector: 'ov-offline-screen',
  imports: [Icon],
  template: `
    @if (isOffline) {
      <ov-icon class="sign" [path]="icons.mdiHeartBroken" />
      <b role="status">You are offline</b>
      <button type="button" class="ov-outlined" (click)="checkConnection()">
        <ov-icon class="refresh" [class.spin]="spin()" [path]="icons.mdiRefresh" />
        Reload
      </button>
    } @else {
      <b class="sum">2+2=5</b>
      <span class="sum" aria-hidden="true">¯\\_(ツ)_/¯</span>
      <p role="status">We are having some issues.<br />Try again in a few minutes.</p>
      <button type="button" class="ov-outlined" (click)="offline.resetApp()">
        <ov-icon class="refresh" [path]="icons.mdiRefresh" />
        Try again
      </button>
    }
  `,
  styleUrl: './outlined_button.css',
  styles: `
    :host {
      display: grid;
      place-content: center;
      justify-items: center;
      gap: 16px;
      min-height: 100%;
      box-sizing: border-box;
      padding: 24px;
      text-align: center;
    }
    p {
      margin: 0;
    }
    .sign {
      color: var(--ov-text-quiet);
      font-size: 56px;
    }
    .sum {
      font-size: 28px;
    }
    .refresh {
      margin-inline-end: 8px;
      font-size: 14px;
      vertical-align: middle;
    }
    .spin {
      animation: spin 1s linear infinite;
    }
    @keyframes spin {
      to {
        transform: rotate(1turn);
      }
    }
  `,
})
export class OfflineScreen {
  protected readonly offline = inject(OfflineService);
  protected readonly isOffline = inject(SHOWN_VIEW).name === 'offline';
  protected readonly spin = signal(false);
  protected readonly icons = { mdiHeartBroken, mdiRefresh };

  protected checkConnection(): void {
    this.spin.set(true);
    setTimeout(() => this.spin.set(false), SPIN_MS);
    void this.offline.checkConnection();
  }
}
