import { Component, computed, inject, input } from '@angular/core';
import { mdiArrowRight, mdiCheckCircleOutline } from '@mdi/js';
import { type Id } from '../../../platform/records/product_records';
import { ElementsConfigManager } from '../../../platform/configuration/elements_config_manager';
import { WayToDirective } from '../../../common/host/way_to';
import { SafeHtmlPipe } from '../../../common/markup/safe_html_pipe';
import { Icon } from '../../../common/ui/icon/icon';
import { type ConfirmedOrder } from './confirmed_order';

@Component({
  selector: 'ov-confirmation-header',
  imports: [Icon, SafeHtmlPipe, WayToDirective],
  template: `
    <span class="ov-thanks-icon ov-primary-alt-color" role="img" aria-label="Order confirmation icon" data-hook="order-success-icon">
      <ov-icon [path]="icons.mdiCheckCircleOutline" />
    </span>
    <h2 class="ov-thanks" data-hook="order-confirmation">
      THANK YOU! WE'VE RECEIVED YOUR {{ isInvoice() ? 'PAYMENT FOR INVOICE' : 'ORDER' }} <span class="ov-thanks-number">#{{ purchaseId() }}</span>
    </h2>
    @if (email()) {
      <p class="ov-thanks-text" data-hook="recipient-copy-email">A copy of your {{ document() }} has been sent to {{ email() }}</p>
    }
    @if (isInvoice()) {
      <a class="ov-thanks-link" [ovWayTo]="{ to: 'profile', section: 'billing', subSection: 'invoices' }"
        >Back to my invoices <ov-icon [path]="icons.mdiArrowRight"
      /></a>
    } @else if (isDistributor()) {
      <a class="ov-thanks-link" [ovWayTo]="{ to: 'profile', section: 'order_history' }">Review my order <ov-icon [path]="icons.mdiArrowRight" /></a>
    }
    @if (merchantMessage()) {
      <div class="ov-thanks-text" data-hook="merchants-message" [innerHTML]="merchantMessage() | safeHtml: 'note'"></div>
    }
  `,
  styles: `
    :host {
      display: grid;
      justify-items: center;
      gap: 8px;
      text-align: center;
    }
    .ov-thanks-icon {
      color: var(--ov-action-text);
      font-size: 40px;
      line-height: 1;
    }
    .ov-thanks {
      margin: 0;
      color: inherit;
      font-style: inherit;
      font-size: clamp(20px, 4vw, 26px);
      font-weight: 600;
      line-height: 1.3;
      letter-spacing: 0.01em;
      overflow-wrap: anywhere;
    }
    /* Goes to the next line as a whole. */
    .ov-thanks-number {
      display: inline-block;
    }
    .ov-thanks-text {
      margin: 0;
      max-width: 60ch;
      overflow-wrap: anywhere;
    }
    .ov-thanks-link {
      display: inline-flex;
      gap: 6px;
      align-items: center;
      color: var(--ov-action-text);
    }
  `,
})
export class ConfirmationHeaderComponent {
  private readonly configManager = inject(ElementsConfigManager);

  readonly context = input<string>();
  readonly purchaseId = input<Id>();
  readonly checkoutData = input.required<ConfirmedOrder>();

  protected readonly icons = { mdiArrowRight, mdiCheckCircleOutline };
  protected readonly isDistributor = computed(() => Boolean(this.configManager.portfolioMode));
  protected readonly isInvoice = computed(() => this.context() === 'invoice');
  protected readonly document = computed(() => (this.checkoutData().offer_type === 'purchase_order' ? 'order' : 'receipt'));
  protected readonly email = computed(() => this.checkoutData().customerData?.email);
  protected readonly merchantMessage = computed(() => (this.context() === 'products' ? this.checkoutData().merchant?.checkoutMessage : undefined));
}
