import { afterRenderEffect, Component, computed, ElementRef, inject, input, linkedSignal, output, signal, untracked, viewChild } from '@angular/core';
import { MatButton, MatIconButton } from '@angular/material/button';
import { mdiMinus, mdiPlus } from '@mdi/js';
import { SarvikApiService } from '../../../common/api/sarvik_api_service';
import { CustomerManager } from '../../../common/customer/customer_manager';
import { Icon } from '../../../common/ui/icon/icon';
import { addUser, getRoles } from '../business_user_calls';
import { Attempt } from '../../../common/forms/attempt';
import { MerchantMetadataStore } from '../users/merchant_metadata';
import { isPlainClick } from '../../../common/ui/plain_click';
import { ProfilePageService } from './profile_page_service';
import { Status } from '../../../common/ui/status';

/** The first characters of an order's or invoice's id tell it from the others. */
const SHOWN_ID_LENGTH = 8;

/** The heading of the open section, with the way back from an open item and, among users, the box that adds one. */
@Component({
  selector: 'ov-profile-page-title',
  imports: [Icon, MatButton, MatIconButton, Status],
  templateUrl: './profile_title.html',
  styleUrl: './profile_title.css',
})
export class ProfilePageTitleComponent {
  private readonly sarvik = inject(SarvikApiService);
  private readonly customers = inject(CustomerManager);
  private readonly metadata = inject(MerchantMetadataStore).metadata;
  private readonly profile = inject(ProfilePageService);

  readonly singleUserName = input<string>();
  /** "users" after one was added. */
  readonly onComplete = output<string>();

  protected readonly icons = { mdiMinus, mdiPlus };
  protected readonly itemsCount = this.profile.itemsCount;
  private readonly shown = computed(() => this.profile.selectedSubOption() ?? this.profile.selectedOption());
  protected readonly icon = computed(() => this.shown()?.icon);

  protected readonly title = computed(() => {
    const key = this.shown()?.key;
    if (key === 'order_history_item') return `Order #${(this.profile.itemId ?? '').slice(0, SHOWN_ID_LENGTH)}`;
    if (key === 'invoice_item') {
      const invoice = this.profile.activeItem();
      return invoice && `Invoice #${String(invoice.external_invoice_id ?? invoice.id).slice(0, SHOWN_ID_LENGTH)}`;
    }
    return (key ?? '').replaceAll('_', ' ');
  });
  /** The user's name, beside the title when one user of the business is open. */
  protected readonly userName = computed(() => (this.profile.singleUserId ? this.singleUserName() : undefined));

  protected readonly usersHref = computed(() => this.profile.getSectionHref('users'));

  /** The list that the open item is in. */
  private readonly base = computed(() => {
    const parentKey = this.profile.activeParentSectionKey;
    switch (this.shown()?.key) {
      case 'order_history_item':
        return { text: 'Order history', key: 'order_history', parentKey: null };
      case 'invoice_item':
        return { text: 'Invoices', key: 'invoices', parentKey };
      default:
        return undefined;
    }
  });
  protected readonly baseLink = computed(() => this.base()?.text ?? '');
  protected readonly baseHref = computed(() => {
    const base = this.base();
    return base && this.profile.getSectionHref(base.key, base.parentKey);
  });

  // ---- Adding a user

  protected readonly shouldShowAddUser = computed(
    () => this.shown()?.key === 'users' && !this.profile.singleUserId && !!this.metadata.value()?.entity_metadata?.allow_to_register_users,
  );
  protected readonly showAddUser = signal(false);
  protected readonly email = signal('');
  protected readonly errorAddingUser = signal(false);
  /** What is said about one section is no news in the next. */
  protected readonly actionMessage = linkedSignal({ source: () => `${this.shown()?.key} ${this.profile.singleUserId}`, computation: () => '' });
  private readonly attempt = new Attempt();
  protected readonly isAdding = this.attempt.isRunning;
  private readonly emailField = viewChild<ElementRef<HTMLElement>>('emailField');
  private readonly addButton = viewChild<unknown, ElementRef<HTMLElement>>('addButton', { read: ElementRef });

  constructor() {
    afterRenderEffect(() => {
      if (this.showAddUser()) untracked(this.emailField)?.nativeElement.focus();
    });
  }

  protected goToBaseLink(event: MouseEvent): void {
    const base = this.base();
    if (base && isPlainClick(event)) this.profile.selectOptionByKey(base.key, { parentOptionKey: base.parentKey });
  }

  protected closeUser(event: MouseEvent): void {
    if (isPlainClick(event)) this.profile.closeUser();
  }

  protected async addUser(event: Event): Promise<void> {
    event.preventDefault();
    if (!this.email()) return this.#tell('You must enter an email address', true);
    const merchantId = this.customers.customer.merchant?.id;
    const ask = async () => {
      const buyer = (await getRoles(this.sarvik, merchantId)).find(({ name }) => name === 'Buyer');
      if (!buyer) throw new Error('The server knows no buyers.');
      return addUser(this.sarvik, merchantId, { email: this.email(), user_permissions_role_id: buyer.id });
    };
    if (!(await this.attempt.run(ask, () => this.#finishAdding()))) this.#tell('Failed to add user. Please try again', true);
  }

  #finishAdding(): void {
    this.onComplete.emit('users');
    // The focus would go with the box.
    this.addButton()?.nativeElement.focus();
    this.showAddUser.set(false);
    this.#tell('User was added successfully', false);
  }

  #tell(message: string, isFailure: boolean): void {
    this.errorAddingUser.set(isFailure);
    this.actionMessage.set(message);
  }
}
