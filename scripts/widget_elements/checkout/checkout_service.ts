import { computed, inject, linkedSignal, signal, untracked, type Signal } from '@angular/core';
import { type MerchantModel } from '../../../web_platform/records/merchant_model';
import { PaymentMethod } from '../../../web_platform/records/payment_method';
import { type Id } from '../../../web_platform/records/product_records';
import { ElementsConfigManager } from '../../../web_platform/configuration/elements_config_manager';
import { ANALYTICS_DISPATCHER } from '../core/application/tokens';
import { SarvikApiService } from '../core/api/sarvik_api_service';
import { CustomerManager } from '../core/customer/customer_manager';
import { type CustomerModel } from '../core/customer/customer_model';
import { type CheckoutData, type CheckoutItems, type CheckoutStatus, type TotalsAnswer } from './checkout_data';
import { parseErrorMessage, type CheckoutErrorInfo } from './checkout_errors';
import { StepProgress } from './flow/step_progress';
import { type CheckoutSection, type CheckoutStep } from './step';
import { OrderTotals } from './totals/order_totals';

/** What somebody came to buy: the cart, or for example the event `contextId`. */
export interface Purchase {
  readonly merchant: MerchantModel;
  readonly merchantId: Id;
  /** "products", "event", "gift-card", "wine-club" or "invoice". */
  readonly context: string;
  readonly contextId?: Id;
}

/** How the merchant wants a checkout's steps; a step that is not named is shown. */
interface CheckoutConfig {
  readonly steps_config?: Readonly<Record<string, { readonly enabled?: boolean; readonly description?: string } | undefined>>;
}

const NO_CHOICES: CheckoutData = { store_credit: false };

/**
 * One purchase, from its first step to the placed order. The screens ask it and report to it; what is bought, which steps
 * that takes and how it is ordered, the kinds know (`checkout_kinds.ts`).
 *
 * An object serves one purchase only, so nothing of it can reach the next.
 */
export abstract class CheckoutService<Items extends CheckoutItems = CheckoutItems> {
  protected readonly api = inject(SarvikApiService);
  protected readonly analytics = inject(ANALYTICS_DISPATCHER);
  protected readonly configManager = inject(ElementsConfigManager);
  private readonly customerManager = inject(CustomerManager);

  readonly merchant: MerchantModel;

  constructor(protected readonly purchase: Purchase) {
    this.merchant = purchase.merchant;
    void this.api.isAdBlockRunning().then(isRunning => (this.isUsingAdBlock = isRunning));
  }

  // ---- What is known

  /** Changed in place by its manager: each announcement counts as a new customer. */
  readonly customer: Signal<CustomerModel> = computed(() => this.customerManager.customer, { equal: () => false });
  /** What is being bought; undefined until it is loaded. */
  readonly order = signal<Items | undefined>(undefined);
  protected isUsingAdBlock = false;

  private readonly customerId = computed(() => this.customer().id);
  /** What somebody chose before signing in stays. Another customer starts anew. */
  readonly checkoutData = linkedSignal<Id | undefined, CheckoutData>({
    source: this.customerId,
    computation: (_, previous) => {
      const kept = previous?.source === undefined ? previous?.value : undefined;
      return { ...NO_CHOICES, ...kept, phone_number: untracked(this.customer).phone_number };
    },
  });

  readonly checkoutStatus = computed<CheckoutStatus>(() => ({
    order: this.order(),
    customer: this.customer(),
    merchant: this.merchant,
    checkoutData: this.checkoutData(),
    paymentMethods: this.paymentMethods(),
  }));

  private readonly paymentMethods = computed(() => {
    const customer = this.customer();
    const stored = customer.creditCards ?? [];
    const { allowGooglePay, allowApplePay } = this.configManager.externalPayments;
    // A wallet gets its real nonce when the shopper pays with it.
    return [
      ...stored,
      ...(allowGooglePay && !stored.some(({ isGooglePay }) => isGooglePay) ? [PaymentMethod.createGooglePay(customer, 'fake')] : []),
      ...(allowApplePay && !stored.some(({ isApplePay }) => isApplePay) ? [PaymentMethod.createApplePay(customer, 'fake')] : []),
    ];
  });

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
  readonly progress = new StepProgress(this.checkoutSteps);

  private stepEnabled({ value, force_display }: CheckoutStep): boolean {
    const setting = this.checkoutConfig()?.steps_config?.[value];
    return !setting || Boolean(force_display || setting.enabled);
  }

  /** The merchant's own words about a step, as markup. */
  stepDescription({ value }: CheckoutStep): string {
    return this.checkoutConfig()?.steps_config?.[value]?.description ?? '';
  }

  /** Spelled so. Whether the shopper has to answer something else first. */
  shouldDisableExpantion(_isFirstSection: boolean): boolean {
    return !this.customer().isLoggedIn;
  }

  // ---- Changes

  /** `advance` moves on to the next step; without `notify` the change has nothing to do with the price. */
  onCheckoutDataChange(change: Partial<CheckoutData>, advance = false, notify = true): void {
    this.checkoutData.update(data => ({ ...data, ...change }));
    this.orderFailure.set(null);
    if (notify) this.priceMayChange();
    if (advance) this.progress.advance(untracked(this.progress.current));
  }

  private readonly priceChanges = signal(0);

  protected priceMayChange(): void {
    this.priceChanges.update(count => count + 1);
  }

  // ---- Loading

  /** Whether there is nothing to buy; `getErrorText` says why. */
  readonly isUnavailable = signal(false);

  async load(): Promise<void> {
    const config = this.api.transactions.getCheckoutConfig(this.configManager.actualEntity ?? { id: this.purchase.merchantId, type: 'merchant' });
    config.then(
      answer => this.checkoutConfig.set(answer),
      () => this.checkoutConfig.set({}),
    );
    try {
      this.takeItems(await this.getItems());
    } catch (error) {
      console.error('Error in CheckoutFlow::getCheckoutItems::getItems', error);
      this.isUnavailable.set(true);
      this.analytics.trackException(parseErrorMessage(error).message, true);
    }
  }

  protected takeItems(items: Items): void {
    this.order.set(items);
    this.isUnavailable.set(false);
    this.priceMayChange();
    this.trackBeginCheckout(items);
  }

  protected abstract getItems(): Promise<Items>;
  /** Markup. */
  abstract getErrorText(): string;

  // ---- Price

  readonly totals = new OrderTotals(
    computed(() => `${this.priceChanges()} for ${this.customerId()}`),
    async () => (this.customer().isLoggedIn && this.order() ? this.getTotal() : null),
  );

  /** Null while there is nothing to price. */
  protected abstract getTotal(): Promise<TotalsAnswer | null>;

  // ---- Placing the order

  private readonly orderFailure = signal<CheckoutErrorInfo | null>(null);

  readonly error = computed<CheckoutErrorInfo | null>(() => {
    const outcome = this.totals.outcome();
    return this.orderFailure() ?? (outcome && 'failure' in outcome ? parseErrorMessage(outcome.failure) : null);
  });

  shouldEnablePlaceOrder(): boolean {
    return true;
  }

  abstract placeOrder(): Promise<unknown>;
  abstract getOrderId(answer: unknown): Id | undefined;

  // ---- Reports

  protected abstract trackBeginCheckout(items: Items): void;
  abstract trackPurchase(answer: unknown): void;
}
