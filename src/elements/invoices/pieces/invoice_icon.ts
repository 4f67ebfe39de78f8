import { booleanAttribute, Component, computed, input } from '@angular/core';
import { mdiFileDownloadOutline } from '@mdi/js';
import { Icon } from '../../../common/ui/icon/icon';
import { StopPropagationDirective } from '../../../common/ui/stop_event';
import { TooltipDirective } from '../../../common/ui/tooltip/tooltip';
import { InvoicePdf, type Invoice } from '../invoice';

/** Leads to an invoice's PDF, if there is one. */
@Component({
  selector: 'ov-invoice-icon',
  imports: [Icon, StopPropagationDirective, TooltipDirective],
  template: `
    @if (address(); as address) {
      <a
        class="ov-invoice-pdf"
        target="_blank"
        rel="noopener"
        aria-label="Download Invoice PDF"
        data-hook="invoice-icon"
        ovTooltip="Download PDF"
        tooltipSide="right"
        ovStopPropagation
        [href]="address"
        ><ov-icon [path]="icon"
      /></a>
    }
    @if (shouldForceDisplay()) {
      <ov-icon [path]="icon" />
    }
  `,
  styles: `
    :host {
      display: inline-flex;
    }
    .ov-invoice-pdf {
      display: grid;
      place-items: center;
      width: 44px;
      height: 44px;
      border-radius: 50%;
      color: var(--ov-action-text);
      text-decoration: none;
    }
    .ov-invoice-pdf:focus-visible {
      outline: 2px solid var(--ov-action-text);
      outline-offset: -2px;
    }
    @media (hover: hover) {
      .ov-invoice-pdf:hover {
        background: var(--ov-action-tint);
      }
    }
  `,
})
export class InvoiceIconComponent {
  readonly invoice = input<Invoice>();
  /** Goes before the invoice's own. */
  readonly pdfUrl = input<string>();
  /** For a button that downloads itself: the picture without a link. */
  readonly shouldForceDisplay = input(false, { transform: booleanAttribute });

  protected readonly icon = mdiFileDownloadOutline;
  protected readonly address = computed(() => {
    const invoice = this.invoice();
    return InvoicePdf.hasPdf(invoice) ? this.pdfUrl() || InvoicePdf.pdfUrl(invoice) : undefined;
  });
}
