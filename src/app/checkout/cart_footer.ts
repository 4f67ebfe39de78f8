import { booleanAttribute, Component, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { Icon } from '../../common/ui/icon/icon';

/** The bar under a step of the checkout: the way on, and on request the way back. */
@Component({
  selector: 'ov-cart-footer',
  imports: [Icon, MatButton],
  template: `
    <!-- sketch_cart_screen.ts draws the same before this code is there. -->
    @if (canGoBack()) {
      <button type="button" matButton class="ov-cart-footer-back" (click)="back.emit()">Back</button>
    }
    <ng-content />
    @if (mainText(); as text) {
      <button type="button" matButton="filled" class="ov-cart-footer-main" [disabled]="mainDisabled()" (click)="mainAction.emit()">
        @if (mainIcon(); as path) {
          <ov-icon matButtonIcon [path]="path" />
        }
        {{ text }}
      </button>
    }
  `,
  styles: `
    :host {
      position: sticky;
      bottom: 0;
      z-index: 2;
      display: flex;
      gap: 8px;
      align-items: center;
      justify-content: center;
      padding: 12px 16px max(12px, env(safe-area-inset-bottom));
      border-top: 1px solid var(--ov-line);
      background: var(--ov-surface);
    }
    @media (height <= 400px) {
      :host {
        position: static;
      }
    }
    .ov-cart-footer-main {
      flex: 1;
      max-width: 480px;
      min-height: 48px;
    }
  `,
})
export class CartFooter {
  readonly canGoBack = input(false, { transform: booleanAttribute });
  /** An export of `@mdi/js`. */
  readonly mainIcon = input<string>();
  /** "Proceed to Checkout"; without it the bar leads back only. */
  readonly mainText = input<string>();
  readonly mainDisabled = input(false, { transform: booleanAttribute });
  readonly back = output();
  readonly mainAction = output();
}
