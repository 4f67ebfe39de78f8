import { afterNextRender, Component, computed, ElementRef, inject, Injector, input, signal } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { mdiPrinterOutline } from '@mdi/js';
import { ElementsConfigManager } from '../../../platform/configuration/elements_config_manager';
import { openableAddress } from '../../../common/openable_address';
import { Messages } from '../../../common/host/messages';
import { SarvikApiService } from '../../../common/api/sarvik_api_service';
import { Icon } from '../../../common/ui/icon/icon';
import { invoiceNumber, InvoicePdf, type Invoice } from '../invoice';
import { invoices } from '../invoice_calls';
import { InvoiceItemComponent } from '../page/invoice_item';
import { InvoiceIconComponent } from '../pieces/invoice_icon';
import { PrintService } from './print_service';

/** What can be done with all checked invoices at once. */
@Component({
  selector: 'ov-invoices-actions',
  imports: [Icon, InvoiceIconComponent, InvoiceItemComponent, MatIconButton],
  template: `
    <button
      type="button"
      matIconButton
      data-hook="download-invoices"
      aria-label="Download the PDFs of the selected invoices"
      [disabled]="!withPdf().length"
      (click)="download()"
    >
      <ov-invoice-icon shouldForceDisplay />
    </button>
    <button type="button" matIconButton data-hook="print-invoices" aria-label="Print the selected invoices" [disabled]="!canPrint()" (click)="print()">
      <ov-icon [path]="icon" />
    </button>
    <div hidden>
      @for (invoice of fullInvoices(); track invoice.id) {
        <div class="ov-printed-invoice" data-printable-invoice-item>
          <h1>Invoice #{{ numberOf(invoice) }}</h1>
          <ov-invoice-item [passedInvoice]="invoice" />
        </div>
      }
    </div>
  `,
  styles: `
    :host {
      display: flex;
      justify-content: flex-end;
    }
    .ov-printed-invoice {
      break-after: page;
    }
  `,
})
export class InvoicesActionsComponent {
  private readonly sarvik = inject(SarvikApiService);
  private readonly configManager = inject(ElementsConfigManager);
  private readonly printing = inject(PrintService);
  private readonly messages = inject(Messages);
  private readonly injector = inject(Injector);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly checkedInvoiceLinesIds = input<readonly string[]>([]);
  readonly invoices = input<readonly Invoice[]>([]);

  protected readonly icon = mdiPrinterOutline;
  protected readonly numberOf = invoiceNumber;
  protected readonly withPdf = computed(() =>
    this.invoices().filter(invoice => this.checkedInvoiceLinesIds().includes(invoice.id) && InvoicePdf.hasPdf(invoice)),
  );

  /** The invoices that are printed, with all their lines. */
  protected readonly fullInvoices = signal<readonly Invoice[]>([]);
  private readonly isLoadingInvoices = signal(false);
  protected readonly canPrint = computed(() => this.checkedInvoiceLinesIds().length > 0 && !this.isLoadingInvoices());

  protected download(): void {
    const blocked = this.withPdf().filter(invoice => !openInNewWindow(InvoicePdf.pdfUrl(invoice)));
    if (!blocked.length) return;
    const numbers = blocked.map(invoice => `#${invoiceNumber(invoice)}`).join(', ');
    const text = `Your browser has blocked some of the PDFs: ${numbers}. Please allow this page to open windows, or open them one by one.`;
    this.messages.showError(text, { isSticky: true });
  }

  protected async print(): Promise<void> {
    const ids = this.checkedInvoiceLinesIds();
    this.isLoadingInvoices.set(true);
    try {
      const answer = await invoices(this.sarvik).fetchInvoices(this.configManager.owner, 0, ids.length, {
        ransackCriteria: { id_in: ids },
        withFullData: true,
      });
      this.fullInvoices.set(answer.invoices);
      afterNextRender({ read: () => this.printing.print([...this.element.querySelectorAll('[data-printable-invoice-item]')]) }, { injector: this.injector });
    } catch (error) {
      console.error('Error while printing', error);
      this.messages.showError(error);
    } finally {
      this.isLoadingInvoices.set(false);
    }
  }
}

/** False where the browser allows no further window. */
function openInNewWindow(address: string | undefined): boolean {
  const opened = window.open(openableAddress(address), '_blank');
  if (opened) opened.opener = null;
  return !!opened;
}
