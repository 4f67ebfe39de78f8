import { Component, computed, inject, Injectable, input } from '@angular/core';
import { ElementsConfigManager } from '../../../platform/configuration/elements_config_manager';
import { type Destination, Host } from '../../../common/host/host';
import { CheckoutComponent } from '../../checkout/flow/checkout';

/** Here the checkout is one of the account's screens, and leaves it to them where its own ways back lead. */
@Injectable()
class AccountHost extends Host {
  private readonly site = inject(Host, { skipSelf: true });

  href(destination: Destination): string | undefined {
    return destination.to === 'home' ? undefined : this.site.href(destination);
  }

  go(destination: Destination): void {
    this.site.go(destination);
  }
}

/** Takes the payment of an invoice in the account, for a site that has no page for its checkout. */
@Component({
  selector: 'ov-invoice-payment',
  imports: [CheckoutComponent],
  template: `<ov-checkout context="invoice" [contextId]="invoiceId()" [merchantId]="merchantId()" (onGoBack)="showInvoice()" (onContinueShopping)="shop()" />`,
  providers: [{ provide: Host, useClass: AccountHost }],
})
export class InvoicePayment {
  private readonly configManager = inject(ElementsConfigManager);
  private readonly site = inject(Host, { skipSelf: true });

  readonly invoiceId = input.required<string>();
  protected readonly merchantId = computed(() => this.configManager.merchantId);

  /** Loaded anew: it may be paid by now. */
  protected showInvoice(): void {
    this.site.go({ to: 'profile', section: 'billing', subSection: 'invoice_item', itemId: this.invoiceId() });
  }

  protected shop(): void {
    this.site.go({ to: 'home' });
  }
}
