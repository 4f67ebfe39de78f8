import { afterRenderEffect, Component, computed, effect, type ElementRef, inject, linkedSignal, signal, untracked, viewChild } from '@angular/core';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { AnalyticsManager } from '../../../platform/analytics/analytics_manager';
import { type Id } from '../../../platform/records/product_records';
import { sameId } from '../../../platform/records/same_id';
import { ElementsConfigManager } from '../../../platform/configuration/elements_config_manager';
import { LoadFailed } from '../../../common/loading/load_failed';
import { loaded } from '../../../common/loading/loaded';
import { takesLong } from '../../../common/loading/takes_long';
import { SarvikApiService } from '../../../common/api/sarvik_api_service';
import { CustomerManager } from '../../../common/customer/customer_manager';
import { type UserRecord } from '../../../common/customer/customer_records';
import { SignedInUser } from '../../../common/customer/signed_in_user';
import { Themed } from '../../../common/ui/theme/themed';
import { InvoicesComponent } from '../../invoices/list/invoices';
import { ProfileBankingComponent } from '../../banking/profile_banking';
import { InvoiceItemComponent } from '../../invoices/page/invoice_item';
import { InvoicePayment } from '../../invoices/payment/invoice_payment';
import { ProfilePageAddressesComponent } from '../addresses/profile_addresses';
import { getEntityUser } from '../business_user_calls';
import { ProfileReportingComponent } from '../credit/reporting';
import { ProfilePageStoreCreditComponent } from '../credit/store_credit';
import { ProfilePageMyAccountComponent } from '../details/my_account';
import { ProfilePageMyDetailsComponent } from '../details/my_details';
import { LoginSelectorComponent } from '../login/login_selector';
import { ItemStatusComponent } from '../orders/item_status';
import { OrderHistoryComponent } from '../orders/order_history';
import { OrderHistoryItemComponent } from '../orders/order_page';
import { ProfilePagePaymentMethodsComponent } from '../payment_methods/profile_payment_methods';
import { MySubscriptionsComponent } from '../subscriptions/my_subscriptions';
import { DistributorStorePickerComponent } from '../../stores/account_picker/distributor_store_picker';
import { OwnBusiness } from '../users/business_entity';
import { ProfilePageUsersComponent } from '../users/profile_users';
import { ProfilePageMyListsComponent } from './my_lists';
import { ProfilePageMenuComponent } from './profile_menu';
import { ProfilePageService } from './profile_page_service';
import { ProfilePageTitleComponent } from './profile_title';

/** For the configuration, which comes with another script. */
const PATIENCE_MS = 3000;
/** Long enough for the list of users to see the flag. */
const REFRESH_MS = 300;

/**
 * The account of whoever is signed in, or the way to sign in. Which section is open is known to `ProfilePageService`. The
 * lists of orders, invoices and users stay as they are while one of their items is open, so that Back returns to the same place.
 */
@Component({
  selector: 'ov-profile-page',
  imports: [
    DistributorStorePickerComponent,
    InvoiceItemComponent,
    InvoicePayment,
    InvoicesComponent,
    ItemStatusComponent,
    LoadFailed,
    LoginSelectorComponent,
    MatProgressSpinner,
    MySubscriptionsComponent,
    OrderHistoryComponent,
    OrderHistoryItemComponent,
    ProfileBankingComponent,
    ProfilePageAddressesComponent,
    ProfilePageMenuComponent,
    ProfilePageMyAccountComponent,
    ProfilePageMyDetailsComponent,
    ProfilePageMyListsComponent,
    ProfilePagePaymentMethodsComponent,
    ProfilePageStoreCreditComponent,
    ProfilePageTitleComponent,
    ProfilePageUsersComponent,
    ProfileReportingComponent,
  ],
  templateUrl: './profile_page.html',
  styleUrl: './profile_page.css',
  hostDirectives: [Themed],
})
export class ProfilePageComponent {
  private readonly configManager = inject(ElementsConfigManager);
  private readonly sarvik = inject(SarvikApiService);
  private readonly business = inject(OwnBusiness);
  protected readonly profile = inject(ProfilePageService);
  private readonly section = viewChild<ElementRef<HTMLElement>>('section');
  protected readonly customers = inject(CustomerManager);

  /** The sections ask in the name of the site's owner, whom the configuration tells. */
  protected readonly ready = computed(() => {
    const { customer } = this.customers;
    return customer.isReady && (!customer.isLoggedIn || !this.lacksOwner() || this.isOwnerUnknown());
  });
  private readonly lacksOwner = computed(() => !this.configManager.actualEntity);
  /** A page may hold nothing but this element: the customer's own sections work there, too. */
  private readonly isOwnerUnknown = takesLong(() => this.lacksOwner(), PATIENCE_MS);
  protected readonly userInfoLabel = computed(() => {
    const { merchant, name, email } = this.customers.customer;
    return [this.configManager.portfolioMode && merchant?.name, name, email].filter(Boolean).join(' / ');
  });

  // ---- The open section

  protected readonly option = computed(() => this.profile.selectedOption()?.key);
  protected readonly singleUserId = computed(() => this.profile.singleUserId);
  protected readonly content = computed(() => {
    if (this.option() === 'users') return this.singleUserId() ? 'single_user' : undefined;
    return this.profile.selectedSubOption()?.key ?? this.option();
  });
  protected readonly keepsOrders = linkedSignal<string | undefined, boolean>({
    source: this.option,
    computation: (option, before) => option === 'order_history' || (option === 'order_history_item' && !!before?.value),
  });
  protected readonly keepsInvoices = linkedSignal<string | undefined, boolean>({
    source: this.content,
    computation: (content, before) => content === 'invoices' || (content === 'invoice_item' && !!before?.value),
  });
  protected readonly keepsUsers = linkedSignal<{ option?: string; userId: string | null }, boolean>({
    source: () => ({ option: this.option(), userId: this.singleUserId() }),
    computation: ({ option, userId }, before) => option === 'users' && (!userId || !!before?.value),
  });

  // ---- One user of the business

  protected readonly singleUser = loaded({
    for: () => {
      const userId = this.singleUserId();
      const entity = this.business.entity();
      return userId && entity && this.option() === 'users' ? { ...entity, userId } : undefined;
    },
    ask: ({ userId, ...entity }) => getEntityUser(this.sarvik, entity, userId),
  });
  protected readonly savedUser = linkedSignal<UserRecord | undefined>(() => this.singleUser.value());
  protected readonly singleUserName = computed(() => this.savedUser()?.name);
  /** For the list: the user who was open last, as he is now. He may be left before the server answers, or just as it does. */
  protected readonly changedUser = linkedSignal<UserRecord | undefined, UserRecord | undefined>({
    source: this.savedUser,
    computation: (saved, before) => saved ?? before?.value,
  });
  protected readonly takeSaved = (user: UserRecord) => {
    if (sameId(user.id, this.singleUserId())) this.savedUser.set(user);
    this.changedUser.set(user);
  };

  protected readonly shouldRefreshUsers = signal(false);

  constructor() {
    inject(AnalyticsManager).trackView('profile');
    this.#keepPlace();
    this.#leaveItemWithCustomer();
    effect(() => {
      if (this.isOwnerUnknown())
        console.warn("The profile page doesn't know its shop: orders and cards need the page's configuration. `new orvaliaWidget.ProfilePage(…)` loads it.");
    });
  }

  /** The next one has no such order. */
  #leaveItemWithCustomer(): void {
    const user = inject(SignedInUser);
    let before: Id | undefined;
    effect(() => {
      const id = user.id();
      if (before !== undefined && id !== undefined && !sameId(id, before) && this.profile.isProfilePage) untracked(() => this.profile.leaveItem());
      before = id ?? before;
    });
  }

  /** A section begins at its top, and a list that the shopper comes back to where it was left. */
  #keepPlace(): void {
    let shown: string | undefined;
    let wasItem = false;
    afterRenderEffect(() => {
      const section = this.section()?.nativeElement;
      const isItem = ['order_history_item', 'invoice_item', 'single_user'].includes(this.content() ?? '');
      const next = `${this.option()} ${this.content()} ${this.profile.itemId}`;
      if (!section || next === shown) return;
      const isFirst = shown === undefined;
      const isBack = wasItem && !isItem && (this.option() === 'order_history' || this.option() === 'users' || this.content() === 'invoices');
      [shown, wasItem] = [next, isItem];
      if (isBack) window.scrollTo(0, this.profile.placeInList);
      else if (!isFirst && section.getBoundingClientRect().top < 0) section.scrollIntoView();
      // The control that was used has gone with its section, or with the menu that a phone folds away.
      if (!isFirst && document.activeElement === document.body) section.querySelector('h2')?.focus({ preventScroll: true });
    });
  }

  /** The title has finished something that a section should show. */
  protected refresh(section: string): void {
    if (section !== 'users') return;
    this.shouldRefreshUsers.set(true);
    setTimeout(() => this.shouldRefreshUsers.set(false), REFRESH_MS);
  }
}
