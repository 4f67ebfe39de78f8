import { Component, computed, DestroyRef, effect, ElementRef, inject, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { settings } from '../../../../settings';
import { ElementsConfigManager } from '../../../platform/configuration/elements_config_manager';
import { Host } from '../../../common/host/host';
import { LoadFailed } from '../../../common/loading/load_failed';
import { loaded } from '../../../common/loading/loaded';
import { formatPrice } from '../../../common/products/format_price';
import { ProductsHelper } from '../../../common/products/products_helper';
import { OrderHistoryFinancialSummaryComponent } from '../../account/orders/financial_summary';
import { ProfilePageRightPaneComponent } from '../../account/orders/right_pane';
import { StockUnitSummaryComponent } from '../../account/orders/stock_unit_summary';
import { ProfilePageService } from '../../account/profile/profile_page_service';
import { SarvikApiService } from '../../../common/api/sarvik_api_service';
import { ContentLoadingPlaceholderComponent } from '../../../common/ui/content_loading_placeholder';
import { invoiceDate, invoiceNumber, type Invoice } from '../invoice';
import { invoices } from '../invoice_calls';
import { InvoiceBadgeComponent } from '../pieces/invoice_badge';
import { InvoiceDueComponent } from '../pieces/invoice_due';
import { InvoiceIconComponent } from '../pieces/invoice_icon';
import { PrintIconComponent } from '../printing/print_icon';
import { billedOrders, creditLines, groupByOrder } from './billed_orders';
import { InvoiceItemOrderComponent } from './invoice_item_order';

/** One invoice: the one that the page's address names, or the given one, which is how invoices get onto paper. */
@Component({
  selector: 'ov-invoice-item',
  imports: [
    ContentLoadingPlaceholderComponent,
    InvoiceBadgeComponent,
    InvoiceDueComponent,
    InvoiceIconComponent,
    InvoiceItemOrderComponent,
    LoadFailed,
    MatButton,
    OrderHistoryFinancialSummaryComponent,
    PrintIconComponent,
    ProfilePageRightPaneComponent,
    StockUnitSummaryComponent,
  ],
  templateUrl: './invoice_item.html',
  styleUrl: './invoice_item.css',
})
export class InvoiceItemComponent {
  private readonly sarvik = inject(SarvikApiService);
  private readonly configManager = inject(ElementsConfigManager);
  private readonly profile = inject(ProfilePageService);
  private readonly host = inject(Host);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly passedInvoice = input<Invoice>();

  protected readonly loading = loaded({
    for: () => (this.passedInvoice() ? undefined : (this.profile.itemId ?? undefined)),
    ask: id => invoices(this.sarvik).fetchInvoice(this.configManager.owner, id),
  });
  protected readonly invoice = computed(() => this.passedInvoice() ?? this.loading.value());
  protected readonly isMissing = computed(() => !this.passedInvoice() && this.loading.state() === 'idle');

  protected readonly shown = computed(() => {
    const invoice = this.invoice();
    if (!invoice) return undefined;
    const lines = billedOrders(invoice);
    const orders = groupByOrder(lines);
    return {
      invoice,
      createdAt: invoiceDate(invoice),
      products: ProductsHelper.fromSpos(lines),
      credits: creditLines(invoice).map(({ description, subtotal_amount }) => ({ description, amount: formatPrice(subtotal_amount?.units) })),
      orders,
      ordersCount: orders.filter(({ id }) => id).length,
    };
  });
  protected readonly portfolioMode = computed(() => !!this.configManager.portfolioMode);
  protected readonly checkoutAddress = computed(() => {
    const { id, invoice_state, total_amount = 0 } = this.invoice() ?? {};
    // Nobody pays a credit.
    const isOffered = invoice_state === 'pending' && total_amount >= 0 && !settings.invoicePaymentDisabledWebIds.includes(this.configManager.webId ?? '');
    return id && isOffered ? this.host.href({ to: 'checkout', invoiceId: id }) : undefined;
  });
  protected readonly printNodes = computed(() => {
    const invoice = this.loading.value();
    if (!invoice) return [];
    const heading = Object.assign(document.createElement('h1'), { textContent: `Invoice #${invoiceNumber(invoice)}` });
    return [heading, this.element];
  });

  constructor() {
    effect(() => {
      const invoice = this.loading.value();
      if (invoice) this.profile.setActiveItem({ ...invoice, external_invoice_id: invoice.external_invoice_id || undefined });
    });
    inject(DestroyRef).onDestroy(() => {
      if (!this.passedInvoice()) this.profile.clearActiveItem();
    });
  }
}
