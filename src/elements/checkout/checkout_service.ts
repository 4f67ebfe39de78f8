import { ownerOf } from '../../platform/configuration/global_config';
import { computed, DestroyRef, effect, inject, linkedSignal, signal, untracked, type Signal } from '@angular/core';
import { withinPatience } from '../../platform/client/within_patience';
import { type MerchantModel } from '../../platform/records/merchant_model';
import { PaymentMethod } from '../../platform/records/payment_method';
import { type Id } from '../../platform/records/product_records';
import { sameId } from '../../platform/records/same_id';
import { ElementsConfigManager } from '../../platform/configuration/elements_config_manager';
import { type Loaded } from '../../common/loading/loaded';
import { ANALYTICS_DISPATCHER } from '../../common/services/page_services';
import { SarvikApiService } from '../../common/api/sarvik_api_service';
import { followedCustomer } from '../../common/customer/followed_customer';
import { CustomerManager } from '../../common/customer/customer_manager';
import { type Business } from '../../common/merchants/business';
import { Session } from '../../common/customer/session';
import { type AddressModel } from '../../common/customer/address_model';
import { preferredMerchants } from '../stores/store_calls';
import { transactions } from '../../common/ordering/checkout_calls';
import { type TotalsAnswer } from '../../common/ordering/order_choices';
import { type CheckoutData, type CheckoutItems, type CheckoutStatus } from './checkout_data';
import { OpenForms } from '../../common/ordering/open_forms';
import { keepChoices, keptChoices, type OrderInProgress } from '../../common/ordering/kept_choices';
import { type OrderLookup, lookUp } from '../../common/ordering/order_lookup';
import { OrderNote } from '../../common/ordering/order_note';
import { buy, shownSince, type Till } from '../../common/ordering/buy';
import { reportCheckout, type Sale } from '../../common/ordering/sale';
import { type Offer } from '../../common/ordering/slip';
import { priceRows, totalIn } from '../../common/ordering/price_rows';
import { Messages } from '../../common/host/messages';
import { type ApiCalls } from '../../common/api/api_calls';
import { type ProductModel } from '../../common/products/product_model';
import { isStorageMixed } from './items/storage';
import { paymentText, recipientOf } from './confirmation/order_texts';
import { AddressCheck, type WaysOfDelivery } from './delivery/address_check';
import { parseErrorMessage, type CheckoutErrorInfo } from '../../common/ordering/checkout_errors';
import { findEarlierOrder, hasNews, type ArrivedOrder, type OrderTrail, type PlacedOnce } from '../../common/ordering/order_placement';
import { NothingToBuy } from './nothing_to_buy';
import { StepProgress } from './flow/step_progress';
import { type CheckoutSection, type CheckoutStep } from './step';
import { OrderTotals } from '../../common/ordering/order_totals';

/** What somebody came to buy: the cart, or for example the event `contextId`. */
export interface Purchase {
  readonly merchant: MerchantModel;
  readonly merchantId: Id;
  /** "products", "event", "gift-card", "wine-club" or "invoice". */
  readonly context: string;
  readonly contextId?: Id;
}

export interface Origin {
  readonly name?: string;
  readonly address?: string;
}

interface Kept extends Omit<CheckoutData, 'address' | 'credit_card'> {
  readonly addressId?: Id;
}

/** All steps are shown after that time, which is better than none. */
const PATIENCE_FOR_CONFIG_MS = 5000;

/** How the merchant wants a checkout's steps; a step that is not named is shown. */
interface CheckoutConfig {
  readonly steps_config?: Readonly<Record<string, { readonly enabled?: boolean; readonly description?: string } | undefined>>;
}

/**
 * One purchase, from its first step to the placed order. The screens ask it and report to it; what is bought, which steps
 * that takes and how it is ordered, the kinds know (`checkout_kinds.ts`).
 *
 * An object serves one purchase only, so nothing of it can reach the next.
 */
export abstract class CheckoutService<Items extends CheckoutItems = CheckoutItems, Request extends object = object> implements Till<Request> {
  readonly api = inject(SarvikApiService);
  protected readonly analytics = inject(ANALYTICS_DISPATCHER);
  protected readonly configManager = inject(ElementsConfigManager);
  private readonly customerManager = inject(CustomerManager);
  readonly session = inject(Session);
  readonly openForms = inject(OpenForms);
  protected readonly messages = inject(Messages);
  private readonly destroyRef = inject(DestroyRef);

  readonly merchant: MerchantModel;

  constructor(protected readonly purchase: Purchase) {
    this.merchant = purchase.merchant;
    this.endRefusalWithItsOrder();
    this.followAccount();
    this.keepWhatIsChosen();
    void this.api.isAdBlockRunning().then(isRunning => (this.isUsingAdBlock = isRunning));
  }

  // ---- What is known

  readonly customer = followedCustomer();
  /** What is being bought; undefined until it is loaded. */
  readonly order = signal<Items | undefined>(undefined);
  protected isUsingAdBlock = false;

  protected readonly customerId = computed(() => this.customer().id);
  private readonly inProgress = computed<OrderInProgress>(() => ({ ...this.trail(), account: this.customer().merchant?.id }), {
    equal: (one, other) => sameId(one.customerId, other.customerId) && sameId(one.account, other.account),
  });
  /** What somebody chose before signing in stays. Another customer starts anew, and a business user with another restaurant. */
  readonly checkoutData = linkedSignal<OrderInProgress, CheckoutData>({
    source: this.inProgress,
    computation: (_, previous) => {
      const chosen = previous?.source.customerId === undefined ? previous?.value : undefined;
      return { ...this.firstChoices(), ...chosen, phone_number: untracked(this.customer).phone_number, ...untracked(() => this.keptChoices()) };
    },
  });

  /** What holds until the shopper says otherwise. */
  protected firstChoices(): CheckoutData {
    return { store_credit: false };
  }

  /** The choices of this kind that stay until the order is placed, besides its address and phone number. */
  protected readonly kept: readonly (keyof CheckoutData)[] = [];
  /** The products in the cart, for which the choices are made. Empty where something else is sold. */
  protected goods(): readonly unknown[] {
    return [];
  }

  private keepWhatIsChosen(): void {
    let seenAt = 0;
    effect(() => {
      const data = this.checkoutData();
      const goods = this.goods();
      const { isReady, default_address, phone_number } = this.customer();
      if (!isReady || this.isOver) return;
      // Another tab may have bought what these choices were for.
      const wasPlaced = seenAt > 0 && new OrderNote(this.trail()).placedUntil() > seenAt;
      if (wasPlaced && goods.length === 0) return;
      if (goods.length > 0 && (wasPlaced || !seenAt)) seenAt = Date.now();
      if (wasPlaced) return untracked(() => this.beginAnew());
      keepChoices<Kept>(this.inProgress(), {
        ...Object.fromEntries(this.kept.map(name => [name, data[name] === false ? undefined : data[name]])),
        // What the account says is nobody's choice, and may be something else when the shopper comes back.
        addressId: sameId(data.address?.id, default_address?.id) ? undefined : data.address?.id,
        phone_number: isSamePhone(data.phone_number, phone_number) ? undefined : data.phone_number || undefined,
      });
    });
  }

  /** What was chosen for a placed order is not meant for the next one. */
  private beginAnew(): void {
    const { phone_number } = this.customer();
    const none = Object.fromEntries(this.kept.map(name => [name, undefined]));
    this.checkoutData.update(data => ({ ...data, ...none, address: undefined, ...this.firstChoices(), phone_number, ...this.keptChoices() }));
    this.addressCheck.start().catch(() => undefined); // The request for the total fails with it, and says so.
    this.priceMayChange();
  }

  /** What was chosen for this order before the page was loaded. The step that asks for the way knows the last one. */
  private keptChoices(): CheckoutData {
    const { addressId, ...choices } = keptChoices<Kept>(this.inProgress());
    const address = this.customer().addresses.find(({ id }) => sameId(id, addressId));
    return { ...choices, ...(address && { address }) };
  }

  /** An address may be corrected in the account, and another one become the default, while this order is on show. */
  private followAccount(): void {
    let usualId: Id | undefined;
    effect(() => {
      const { addresses, default_address } = this.customer();
      const { address } = untracked(this.checkoutData);
      const wasUsual = sameId(address?.id, usualId);
      usualId = default_address?.id;
      const saved = (wasUsual && default_address) || addresses.find(({ id }) => sameId(id, address?.id));
      if (address && saved && !isSame(saved, address)) untracked(() => this.onCheckoutDataChange({ address: saved }));
    });
  }

  readonly checkoutStatus = computed<CheckoutStatus>(() => ({
    order: this.order(),
    customer: this.customer(),
    merchant: this.merchant,
    checkoutData: this.checkoutData(),
    paymentMethods: this.paymentMethods(),
    isNothingDue: this.isNothingDue(),
  }));

  private readonly paymentMethods = computed(() => {
    const customer = this.customer();
    const stored = customer.creditCards ?? [];
    const { allowGooglePay, allowApplePay } = this.configManager.externalPayments;
    return [
      ...stored,
      ...(allowGooglePay && !stored.some(({ isGooglePay }) => isGooglePay) ? [PaymentMethod.createGooglePay(customer)] : []),
      ...(allowApplePay && !stored.some(({ isApplePay }) => isApplePay) ? [PaymentMethod.createApplePay(customer)] : []),
    ];
  });

  /** What is bought, in lines for thanks that have no list of products. */
  protected boughtLines(): readonly string[] {
    return [];
  }

  /** Whether the buyer's store has yet to prove that it is the seller's customer. */
  readonly mustVerifyStore: Signal<boolean> = signal(false);
  /** Whether the buyer may take goods out of the supplier's storage. */
  readonly allowReleaseFromStorage: Signal<boolean> = signal(false);

  /** The place from which it comes. Without a name the shopper isn't told. */
  origin(): Origin {
    return { name: this.merchant.name, address: (this.merchant as Business).address?.full_address };
  }

  // ---- Steps

  private readonly checkoutConfig = signal<CheckoutConfig | undefined>(undefined);

  /** All steps that the purchase takes now. Runs again when a signal changes that it has read. */
  protected abstract sections(): readonly CheckoutSection[];

  readonly checkoutSteps = computed<readonly CheckoutSection[]>(() => {
    if (!this.checkoutConfig()) return [];
    return this.sections()
      .map(({ section, steps }) => ({ section, steps: steps.filter(step => this.stepEnabled(step)) }))
      .filter(({ steps }) => steps.length > 0);
  });
  readonly areStepsLoading = computed(() => !this.checkoutConfig() || (this.checkoutSteps().length === 0 && !this.order()));
  readonly progress = new StepProgress(this.checkoutSteps, this.customerId);

  private stepEnabled({ value, force_display }: CheckoutStep): boolean {
    const setting = this.checkoutConfig()?.steps_config?.[value];
    return !setting || Boolean(force_display || setting.enabled);
  }

  /** The merchant's own words about a step, as markup. */
  stepDescription({ value }: CheckoutStep): string {
    return this.checkoutConfig()?.steps_config?.[value]?.description ?? '';
  }

  /** Whether the shopper has to answer something else first. The name is spelled so. */
  shouldDisableExpantion(_isFirstSection: boolean): boolean {
    return !this.customer().isLoggedIn;
  }

  // ---- Changes

  /** `advance` moves on to the next step; without `notify` the change has nothing to do with the price. */
  onCheckoutDataChange(change: Partial<CheckoutData>, advance = false, notify = true): void {
    const from = untracked(this.progress.current);
    const known = untracked(this.checkoutData);
    const isOtherWay = 'offer_type' in change || ('address' in change && placeOf(change.address) !== placeOf(known.address));
    this.checkoutData.update(data => {
      const way = change.offer_type ?? data.offer_type;
      const tips = 'tip' in change && way ? { ...data.tips, [way]: change.tip } : data.tips;
      return { ...data, ...change, tips, ...('offer_type' in change && { tip: way && tips?.[way] }) };
    });
    // What may have become of an order is no fault that another choice mends. A cart that is loaded anew has its steps choose again.
    const isRepeated = !this.orderFailure()?.value && isSame(change, known);
    if (!isRepeated && !hasNews(this.trail())) this.orderFailure.set(null);
    if (notify) this.priceMayChange();
    if (!isOtherWay) return advance ? this.progress.advance(from) : undefined;
    this.addressCheck.start().then(
      () => advance && this.progress.advance(from),
      () => undefined, // The request for the total fails with it, and says so.
    );
  }

  readonly addressCheck = new AddressCheck(this, address => this.waysTo(address));

  /** How the store that serves the address best brings an order there. */
  protected async waysTo(address: AddressModel): Promise<WaysOfDelivery> {
    const { merchants } = await preferredMerchants(this.api, { entityId: this.customer().id, address, currentMerchantId: this.merchant.id });
    return merchants[0]?.offer_types ?? {};
  }

  private readonly priceChanges = signal(0);

  /** The last total is old now, and a new one is asked for. */
  priceMayChange(): void {
    this.priceChanges.update(count => count + 1);
  }

  // ---- Reductions

  shouldEnableStoreCredit(): boolean {
    return false;
  }

  toggleStoreCredit(): void {
    this.onCheckoutDataChange({ store_credit: !this.checkoutData().store_credit });
  }

  setCouponCode(coupon: string | null): void {
    this.onCheckoutDataChange({ coupon });
  }

  /** The server's words about the card. */
  async redeemGiftCard(code: string): Promise<string> {
    try {
      return await this.customerManager.redeemGiftCard(code, this.merchant.id);
    } finally {
      this.priceMayChange();
    }
  }

  // ---- Loading

  /** Whether there is nothing to buy; `getErrorText` says why. */
  readonly isUnavailable = signal(false);

  private readonly failedLoad = signal<(() => void | Promise<void>) | undefined>(undefined);
  /** The load fails when nobody knows whether there is anything to buy. */
  readonly itemsLoad: Pick<Loaded<unknown>, 'state' | 'reload'> = {
    state: computed(() => (this.failedLoad() ? 'failed' : 'ready')),
    reload: () => {
      const load = this.failedLoad();
      if (!load) return;
      this.isUnavailable.set(false);
      this.loading = this.tryToLoad(load);
    },
  };

  private loading: Promise<void> = Promise.resolve();

  async load(): Promise<void> {
    const config = transactions(this.api).getCheckoutConfig(ownerOf(this.configManager, this.purchase.merchantId));
    config.then(
      answer => this.checkoutConfig.set(answer ?? {}),
      () => undefined,
    );
    withinPatience(config, PATIENCE_FOR_CONFIG_MS).catch(() => this.checkoutConfig.update(known => known ?? {}));
    this.loading = this.tryToLoad(() => this.loadItems());
    await this.loading;
  }

  protected async tryToLoad(load: () => void | Promise<void>): Promise<void> {
    this.failedLoad.set(undefined);
    try {
      await load();
    } catch (error) {
      console.error('Error in CheckoutFlow::getCheckoutItems::getItems', error);
      // The server refuses in words.
      if (typeof error !== 'string' && !(error instanceof NothingToBuy)) this.failedLoad.set(load);
      this.isUnavailable.set(true);
      this.analytics.trackException(parseErrorMessage(error).message, true);
    }
  }

  /** Hands what is bought to `takeItems`, each time that it has changed. A failure means that there is nothing to buy. */
  protected abstract loadItems(): void | Promise<void>;

  protected takeItems(items: Items): void {
    this.order.set(items);
    this.isUnavailable.set(false);
    this.priceMayChange();
    reportCheckout(this.trail().kind, () => this.trackBeginCheckout(items));
  }

  /** The reason why there is nothing to buy, as markup. */
  abstract getErrorText(): string;

  // ---- Price

  /** Whether a change of what is bought is still on its way. */
  readonly isChanging: Signal<boolean> = signal(false);

  readonly totals = new OrderTotals(
    computed(() => `${this.priceChanges()} for ${this.customerId()} of ${this.customer().merchant?.id}`),
    async (isNewest, isRepeated) => {
      if (!this.customer().isLoggedIn || !this.order()) return null;
      try {
        if (isRepeated) await this.renewPrices();
        return await this.getTotal(isNewest);
      } catch (failure) {
        void this.session.isRenewedAfter(failure).then(isRenewed => isRenewed && this.priceMayChange());
        throw failure;
      }
    },
  );

  /** Store credit may cover all. That holds until another total is known. */
  readonly isNothingDue = linkedSignal<TotalsAnswer | null | undefined, boolean>({
    source: () => this.totals.answer(),
    computation: (answer, before) => (answer ? totalIn(priceRows(answer)) === 0 : (before?.value ?? false)),
  });

  /** The total is null while there is nothing to price. Whoever changes the choices to fit an answer asks first whether it is the newest. */
  protected abstract getTotal(isNewest: () => boolean): Promise<TotalsAnswer | null>;

  /** Kinds whose total this page works out load their prices anew: somebody is about to buy, and they may have changed. */
  protected async renewPrices(): Promise<void> {
    // The server works out most totals.
  }

  // ---- Placing the order

  /** What is said about an order outlives the cart that it was made of, but is nothing for somebody else. */
  readonly orderFailure = linkedSignal<Id | undefined, CheckoutErrorInfo | null>({ source: this.customerId, computation: () => null });

  /** A refusal is over once the shopper has changed what is bought, and that has its price. */
  private endRefusalWithItsOrder(): void {
    let outdated: CheckoutErrorInfo | null = null;
    effect(() => {
      const refusal = this.orderFailure();
      if (this.isChanging()) outdated = refusal;
      else if (refusal && refusal === outdated && this.totals.answer() && !hasNews(untracked(() => this.trail()))) this.orderFailure.set(null);
    });
  }

  readonly error = computed<CheckoutErrorInfo | null>(() => {
    const outcome = this.totals.outcome();
    return this.orderFailure() ?? (outcome && 'failure' in outcome ? parseErrorMessage(outcome.failure) : null);
  });

  shouldEnablePlaceOrder(): boolean {
    return true;
  }

  /** The products that are ordered apart from everything else. */
  readonly storedProducts: Signal<readonly ProductModel[]> = signal([]);
  readonly mayPlaceOrder = computed(() => this.shouldEnablePlaceOrder() && Boolean(this.order()) && !isStorageMixed(this.storedProducts()));

  /** The step that can mend what the order was refused for is opened. */
  returnToStepInError(): CheckoutStep | undefined {
    const value = this.orderFailure()?.value;
    const step = this.checkoutSteps()
      .flatMap(({ steps }) => steps)
      .find(step => step.value === value && !step.alwaysOpen && !step.noContent);
    if (step) this.progress.open(step);
    return step;
  }

  /** The order as the server takes it. */
  protected abstract request(): Request;
  abstract send(request: Request, api: ApiCalls): PromiseLike<unknown>;
  /** An answer that names no order gives undefined. */
  abstract getOrderId(answer: unknown): Id | undefined;

  /** The customer's newest order of this kind, read back after a lost answer. A kind that can't tell fails. */
  protected latestOrder(): Promise<ArrivedOrder | undefined> {
    const lookup = this.lookup();
    return lookup ? lookUp(this.api, lookup, this.orderContent()) : Promise.reject(new Error('Orders of this kind are not read back.'));
  }

  /** Where any page finds an order of this kind that no cart was made of. */
  protected lookup(): OrderLookup | undefined {
    return undefined;
  }

  /** Whether the history may lack orders of this kind. */
  protected readonly mayHideOrders: boolean = false;

  /** The words that tell the order from others, the same as in `latestOrder`. */
  protected orderContent(): string {
    return '';
  }

  readonly since = shownSince(() => this.orderContent());

  offer(): Offer<Request> | undefined {
    const total = totalIn(priceRows(this.totals.answer()));
    if (total === undefined || !this.mayPlaceOrder() || this.isChanging()) return undefined;
    const data = this.checkoutData();
    const { offer_type, delivery_date, delivery_times, pickup_dates } = data;
    const time = delivery_date ?? { pick_up: pickup_dates, delivery: delivery_times }[offer_type as string];
    const receipt = { lines: this.boughtLines(), bill: priceRows(this.totals.answer()), payment: paymentText(data), recipient: recipientOf(data) };
    return { content: this.orderContent(), total, time, request: this.request(), receipt, sale: this.sale() };
  }

  saysWhyNot(): boolean {
    return this.isUnavailable() || this.totals.state() === 'failed';
  }

  trail(): OrderTrail {
    const { context, contextId, merchantId } = this.purchase;
    return {
      // The stores of a chain sell the same card or ticket, and another tab may have chosen another one since.
      kind: contextId == null ? `${context} of ${merchantId}` : `${context} ${contextId}`,
      customerId: this.customerId(),
      lookup: this.lookup(),
      latestOrder: () => this.latestOrder(),
      mayHideOrders: this.mayHideOrders,
    };
  }

  /** `agreedTotal` was agreed to in a wallet's sheet, in cents; else it is what this page shows. */
  place(agreedTotal?: number): Promise<PlacedOnce | undefined> {
    this.orderFailure.set(null);
    return buy(this, agreedTotal);
  }

  tellFailure(reason: unknown): void {
    const info = parseErrorMessage(reason);
    console.error('Error in CheckoutFlow::placeOrder::placeOrder', info.message, reason);
    this.analytics.trackException(info.message, false);
    this.orderFailure.set(info);
    this.afterFailure(info);
    if (this.destroyRef.destroyed) this.messages.showError(info.message, { isSticky: true });
  }

  protected afterFailure(_info: CheckoutErrorInfo): void {
    // Most kinds have nothing to mend.
  }

  /** An order that was on its way, or whose thanks nobody had seen, when the shopper left the page or loaded it anew. */
  async findEarlierOrder(): Promise<PlacedOnce | undefined> {
    await this.loading;
    try {
      return await findEarlierOrder(this.trail());
    } catch (reason) {
      this.orderFailure.set(parseErrorMessage(reason));
      return undefined;
    }
  }

  protected isOver = false;

  /** What was bought is over, as the order is placed. */
  leaveItems(): void {
    this.isOver = true;
  }

  // ---- Reports

  protected abstract trackBeginCheckout(items: Items): void;
  protected abstract sale(): Sale | undefined;
}

/** The account may have it without its country's code. */
function isSamePhone(one = '', saved = ''): boolean {
  const digits = (text: string) => text.replaceAll(/\D/g, '');
  return saved !== '' && digits(one).endsWith(digits(saved));
}

function placeOf(address: AddressModel | undefined): string {
  return `${address?.id} ${address?.full_address}`;
}

function isSame<Data extends object>(change: Partial<Data>, known: Data): boolean {
  return (Object.keys(change) as (keyof Data)[]).every(key => JSON.stringify(change[key]) === JSON.stringify(known[key]));
}
