/* eslint-disable @angular-eslint/component-selector -- only a real row may stand in a table */
import { Component, computed, inject, input, output } from '@angular/core';
import { mdiPiggyBankOutline } from '@mdi/js';
import { formatPrice } from '../../../common/products/format_price';
import { ProfilePageService } from '../../account/profile/profile_page_service';
import { Icon } from '../../../common/ui/icon/icon';
import { invoiceDate, invoiceNumber, type Invoice } from '../invoice';
import { InvoiceBadgeComponent } from '../pieces/invoice_badge';
import { InvoiceDueComponent } from '../pieces/invoice_due';
import { InvoiceIconComponent } from '../pieces/invoice_icon';

/** A row of the table of invoices. */
@Component({
  selector: '[ov-invoice-line]',
  imports: [Icon, InvoiceBadgeComponent, InvoiceDueComponent, InvoiceIconComponent],
  templateUrl: './invoice_line.html',
  styleUrls: ['../filters/check_box.css', './invoice_line.css'],
})
export class InvoiceLineComponent {
  private readonly profile = inject(ProfilePageService);

  readonly invoice = input.required<Invoice>();
  readonly isChecked = input(false);
  readonly onToggle = output<boolean>();

  protected readonly creditIcon = mdiPiggyBankOutline;
  protected readonly number = computed(() => invoiceNumber(this.invoice()));
  protected readonly date = computed(() => invoiceDate(this.invoice()));
  protected readonly amount = computed(() => formatPrice(this.invoice().total_amount));
  protected readonly isCredit = computed(() => (this.invoice().total_amount ?? 0) < 0);
  protected readonly address = computed(() => this.profile.getItemHref('invoice_item', this.invoice().id, this.profile.activeParentSectionKey));
}
