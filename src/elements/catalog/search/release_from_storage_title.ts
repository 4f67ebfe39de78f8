import { Component, computed, inject } from '@angular/core';
import { InvalidNumbers } from '../../../common/forms/invalid_numbers';
import { Host } from '../../../common/host/host';
import { PageCart } from '../../product/item/page_cart';
import { TooltipDirective } from '../../../common/ui/tooltip/tooltip';

/** The line above the goods that a supplier keeps for a business: how many of them the cart releases. */
@Component({
  selector: 'ov-release-from-storage-title',
  imports: [TooltipDirective],
  template: `
    <div>
      <b>Release From Storage: {{ count() }} Items</b>
      <div class="ov-release-note">All standard Bill and Store fees will apply</div>
    </div>
    <span tooltipSide="below" [ovTooltip]="invalidNumbers.areThere() ? 'Please check your quantities' : null">
      <button type="button" class="ov-release-button ov-primary-alt-background" [disabled]="invalidNumbers.areThere()" (click)="goToCheckout()">
        Release from storage
      </button>
    </span>
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: 12px 24px;
      align-items: center;
      justify-content: space-between;
      padding: 16px;
      border: 1px solid var(--ov-line);
      border-radius: 8px;
      font-size: 16px;
      line-height: 24px;
    }
    .ov-release-note {
      color: var(--ov-text-quiet);
      font-size: 14px;
      line-height: 20px;
    }
    .ov-release-button {
      min-height: 44px;
      padding: 0 20px;
      border-radius: 6px;
      background: var(--ov-action);
      color: var(--ov-on-action);
      font-size: 15px;
    }
    .ov-release-button:disabled {
      opacity: 0.6;
    }
    .ov-release-button:focus-visible {
      outline: 2px solid var(--ov-action-text);
      outline-offset: 2px;
    }
  `,
})
export class ReleaseFromStorageTitleComponent {
  private readonly host = inject(Host);
  protected readonly invalidNumbers = inject(InvalidNumbers);
  private readonly cart = inject(PageCart).content;

  protected readonly count = computed(() => this.cart().products.filter(({ fromStorage }) => fromStorage).length);

  goToCheckout(): void {
    this.invalidNumbers.leaveUnlessThere(() => this.host.go({ to: 'checkout' }));
  }
}
