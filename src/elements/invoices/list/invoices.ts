import { Component, computed, DestroyRef, effect, inject, input, signal } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { mdiArrowDown, mdiTune } from '@mdi/js';
import { ElementsConfigManager } from '../../../platform/configuration/elements_config_manager';
import { LoadMore } from '../../../common/lists/load_more';
import { ProfilePageSearchComponent } from '../../../common/lists/search_box';
import { SearchedList } from '../../../common/lists/searched_list';
import { isPlainClick } from '../../../common/ui/plain_click';
import { ProfilePageService } from '../../account/profile/profile_page_service';
import { SarvikApiService } from '../../../common/api/sarvik_api_service';
import { ClickOutsideDirective } from '../../../common/ui/click_outside';
import { Icon } from '../../../common/ui/icon/icon';
import { ProfileActiveFiltersComponent } from '../filters/profile_active_filters';
import { filterCriteria, type ProfileFilter } from '../filters/profile_filter';
import { ProfileFiltersComponent } from '../filters/profile_filters';
import { type Invoice } from '../invoice';
import { invoices } from '../invoice_calls';
import { InvoicesActionsComponent } from '../printing/invoices_actions';
import { InvoiceLineComponent } from './invoice_line';
import { nextSort, sortDirection } from './sort';

const PAGE_SIZE = 10;
const TYPING_PAUSE_MS = 500;

const COLUMNS = [
  { key: 'type', label: 'Type' },
  { key: 'created_at', label: 'Date created' },
  { key: 'invoice_due_date', label: 'Due date' },
  { key: 'invoice_state', label: 'Status' },
  { key: 'total_amount', label: 'Total' },
];

const STATES = {
  pending: 'Pending',
  charging: 'Charging',
  paid: 'Paid',
  retrying: 'Retrying',
  failed: 'Failed',
  refunded: 'Refunded',
  refund_failed: 'Refund failed',
};

/** What the owner of the site has billed to the customer. */
@Component({
  selector: 'ov-invoices',
  imports: [
    ClickOutsideDirective,
    Icon,
    InvoiceLineComponent,
    InvoicesActionsComponent,
    LoadMore,
    MatIconButton,
    ProfileActiveFiltersComponent,
    ProfileFiltersComponent,
    ProfilePageSearchComponent,
  ],
  templateUrl: './invoices.html',
  styleUrls: ['../../../common/lists/list.css', '../filters/check_box.css', './invoices.css'],
  host: { '(keydown.escape)': 'areFiltersOpen.set(false)' },
})
export class InvoicesComponent {
  private readonly sarvik = inject(SarvikApiService);
  private readonly configManager = inject(ElementsConfigManager);
  private readonly profile = inject(ProfilePageService);

  /** False while one of the invoices is open; the list waits for the customer to come back. */
  readonly isOpen = input(true);

  protected readonly columns = COLUMNS;
  protected readonly icons = { mdiArrowDown, mdiTune };
  protected readonly sortDirection = sortDirection;

  protected readonly areFiltersOpen = signal(false);
  protected readonly filters = signal<ProfileFilter[]>([
    { label: 'Status', key: 'invoice_state_in', options: Object.entries(STATES).map(([key, label]) => ({ key, label, active: false })) },
  ]);
  /** `total_amount desc`; empty for the server's own order. */
  protected readonly sortParams = signal('');

  protected readonly list = new SearchedList<Invoice>(PAGE_SIZE, TYPING_PAUSE_MS, async (skip, limit, query) => {
    const ransackCriteria = { m: 'or', text_search_array_cont: query, ...filterCriteria(this.filters()) };
    const page = await invoices(this.sarvik).fetchInvoices(this.configManager.owner, skip, limit, { ransackCriteria, sort: this.sortParams() });
    return { items: page.invoices, total: page.count };
  });
  protected readonly isEmpty = computed(() => this.list.items().length === 0 && this.list.total() !== null);

  /** The ticked invoices, also those that the list no longer shows. */
  protected readonly checkedInvoiceLinesIds = signal<readonly string[]>([]);
  protected readonly areAllChecked = computed(() => this.list.items().every(({ id }) => this.checkedInvoiceLinesIds().includes(id)));

  constructor() {
    effect(() => {
      const total = this.list.total();
      if (this.isOpen() && total !== null) this.profile.setItemsCount(total);
    });
    inject(DestroyRef).onDestroy(() => this.list.stop());
  }

  protected changeFilters(filters: ProfileFilter[]): void {
    this.filters.set(filters);
    this.list.restartSoon();
  }

  protected sortBy(column: string): void {
    this.sortParams.update(sort => nextSort(sort, column));
    this.list.restartSoon();
  }

  protected toggle(invoiceId: string, isChecked: boolean): void {
    this.checkedInvoiceLinesIds.update(ids => [...ids.filter(id => id !== invoiceId), ...(isChecked ? [invoiceId] : [])]);
  }

  protected toggleAll(isChecked: boolean): void {
    this.checkedInvoiceLinesIds.set(isChecked ? this.list.items().map(({ id }) => id) : []);
  }

  protected openInvoice({ id }: Invoice, event: MouseEvent): void {
    const isCheckBox = !!(event.target as Element).closest('label');
    if (!isCheckBox && isPlainClick(event)) this.profile.goToItem('invoice_item', id, this.profile.activeParentSectionKey);
  }
}
