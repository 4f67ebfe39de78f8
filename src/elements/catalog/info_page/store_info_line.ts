import { Component, input } from '@angular/core';
import { Icon } from '../../../common/ui/icon/icon';

export interface StoreInfoLineConfig {
  value: string;
  icon: string;
  /** Said before the text. */
  ariaLabel: string;
  /** What a click opens: the dialler or the mail program. */
  address?: string;
}

@Component({
  selector: 'ov-store-info-line',
  imports: [Icon],
  template: `
    @let line = config();
    @if (line.address) {
      <a class="ov-info-line" [attr.href]="line.address" [attr.aria-label]="line.ariaLabel + line.value"><ov-icon [path]="line.icon" /> {{ line.value }}</a>
    } @else {
      <div class="ov-info-line" role="note" tabindex="0" [attr.aria-label]="line.ariaLabel + line.value"><ov-icon [path]="line.icon" /> {{ line.value }}</div>
    }
  `,
  styles: `
    .ov-info-line {
      display: flex;
      gap: 10px;
      align-items: center;
      min-height: 44px;
      color: inherit;
      text-decoration: none;
      overflow-wrap: anywhere;
    }
    @media (hover: hover) {
      a.ov-info-line:hover {
        text-decoration: underline;
        text-underline-offset: 3px;
      }
    }
    .ov-info-line:focus-visible {
      border-radius: 4px;
      outline: 2px solid var(--ov-action-text);
      outline-offset: 2px;
    }
    ov-icon {
      color: var(--ov-action-text);
    }
  `,
})
export class StoreInfoLineComponent {
  readonly config = input.required<StoreInfoLineConfig>();
}
