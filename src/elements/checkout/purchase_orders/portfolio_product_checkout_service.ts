import { computed, inject, signal } from '@angular/core';
import { set } from 'date-fns';
import { type EntityReference } from '../../../platform/configuration/global_config';
import { CustomerApi } from '../../../common/customer/customer_api';
import { type TotalsAnswer } from '../../../common/ordering/order_choices';
import { type CheckoutData } from '../checkout_data';
import { paymentMethodStep } from '../payments/payment_method_step';
import { BaseProductCheckoutService } from '../products/base_product_checkout_service';
import { Refusal } from '../../../common/api/refusal';
import { orderLine, paymentOf } from '../../../common/ordering/order_body';
import { orderBody } from '../../../platform/cart/cart_order';
import { NothingToBuy, NOT_FOR_SALES_REPS } from '../nothing_to_buy';
import { checkoutStep, type CheckoutSection } from '../step';
import { OrderNotesComponent } from '../steps/notes/order_notes';
import { phoneNumberStep } from '../steps/phone/phone_number_step';
import { getNextDeliveryDate, type DeliveryTerms } from './delivery_date_info';
import {
  BillAndStoreStepComponent,
  DistributorAddressComponent,
  DistributorDeliveryDayComponent,
  DistributorPaymentTermsComponent,
} from './purchase_order_steps';

/** What the distributor has agreed with the store that buys. */
interface SupplyTerms extends DeliveryTerms {
  readonly payment_terms?: string;
  readonly allow_bill_and_store_release?: boolean;
  readonly allow_bill_and_store_store?: boolean;
}

const DELIVERY_HOURS = { start: 8, end: 16 };

/** A store's order at its distributor. */
export class PortfolioProductCheckoutService extends BaseProductCheckoutService {
  private readonly customerApi = inject(CustomerApi);
  private readonly terms = signal<SupplyTerms>({});

  /** The distributor has no terms for the store. */
  private readonly isUnknownStore = signal(false);
  override readonly mustVerifyStore = computed(() => this.customer().isLoggedIn && (this.customer().merchant?.id == null || this.isUnknownStore()));

  override readonly allowReleaseFromStorage = computed(() => Boolean(this.terms().allow_bill_and_store_release));
  private readonly allowPutInStorage = computed(() => {
    const isReleasing = this.order()?.some(({ fromStorage }) => fromStorage);
    return !isReleasing && Boolean(this.configManager.allowStoredItems || this.terms().allow_bill_and_store_store);
  });

  protected override readonly kept = ['order_note', 'put_in_storage', 'tip'] as const;

  // ---- Steps

  private readonly orderInfo = [
    checkoutStep('address', DistributorAddressComponent, {}, { noContent: true }),
    checkoutStep('delivery_time', DistributorDeliveryDayComponent, {}, { noContent: true }),
    checkoutStep('order_note', OrderNotesComponent, { notesAdded: order_note => this.onCheckoutDataChange({ order_note }, false, false) }),
    phoneNumberStep(this),
  ];
  private readonly payment = [paymentMethodStep(this), this.tipStep];
  private readonly paymentTermsStep = checkoutStep(
    'payment_terms',
    DistributorPaymentTermsComponent,
    { paymentTerms: computed(() => this.terms().payment_terms) },
    { noContent: true },
  );
  // The step's header reads as if the order were to be stored, so what is chosen stays in sight.
  private readonly billAndStoreStep = checkoutStep(
    'put_in_storage',
    BillAndStoreStepComponent,
    { putInStorageToggled: put_in_storage => this.onCheckoutDataChange({ put_in_storage }) },
    { alwaysOpen: true },
  );

  protected override sections(): readonly CheckoutSection[] {
    return [
      { section: 'Order Info', steps: this.orderInfo },
      { section: 'Payment Method', steps: this.payment },
      { section: 'Payment Terms', steps: [this.paymentTermsStep] },
      ...(this.allowPutInStorage() ? [{ section: 'Bill and Store', steps: [this.billAndStoreStep] }] : []),
    ];
  }

  // ---- The order

  private get isForSalesRep(): boolean {
    return this.configManager.currentEntityUserType.isDistributorUser;
  }

  protected override loadItems(): void {
    if (this.isForSalesRep) throw new NothingToBuy(NOT_FOR_SALES_REPS);
    super.loadItems();
  }

  override getErrorText(): string {
    return this.isForSalesRep ? `<p>${NOT_FOR_SALES_REPS}</p>` : super.getErrorText();
  }

  protected override get seller(): EntityReference {
    return this.merchant.inventory_owner ?? super.seller;
  }

  protected override firstChoices(): CheckoutData {
    return { ...super.firstChoices(), offer_type: 'purchase_order' };
  }

  /** The terms are read before each total, since the day of delivery moves on while somebody thinks. */
  protected override async getTotal(isNewest: () => boolean): Promise<TotalsAnswer | null> {
    const terms = await this.loadTerms();
    if (!isNewest()) return null;
    this.isUnknownStore.set(!terms);
    if (!terms || this.mustVerifyStore()) return null;
    this.terms.set(terms);
    this.checkoutData.update(data => ({ ...data, delivery_date: getNextDeliveryDate(terms) }));
    return this.transactions.getTotal(this.formatCustomer(), this.formatOrder(), this.transactionData());
  }

  /** Undefined for a store that the distributor doesn't know. */
  private async loadTerms(): Promise<SupplyTerms | undefined> {
    const { actualEntity } = this.configManager;
    const store = this.customer().merchant;
    if (!actualEntity || !store) return {};
    try {
      const { entity_metadata } = (await this.customerApi.Customer.getMerchantMetadata!(actualEntity, store.id)) as { entity_metadata?: SupplyTerms };
      return entity_metadata ?? {};
    } catch (failure) {
      if (new Refusal(failure).mayBeSentAgain) return undefined;
      throw failure;
    }
  }

  protected override formatCustomer() {
    const id = this.customer().merchant?.id;
    const data = this.checkoutData();
    // Without a method the store pays as it has agreed with the distributor.
    const payment_method = paymentOf(data) ?? { payment_method_token: `out_of_band_${id}`, payment_gateway: 'out_of_band' };
    return { id, phone_number: data.phone_number, payment_method };
  }

  protected override formatOrder() {
    const { offer_type, tip, order_note, delivery_date, put_in_storage } = this.checkoutData();
    return orderBody({
      offer_type,
      tip: tip?.amount || 0,
      coupon: '',
      order_note,
      ...(delivery_date && { delivery_window: { start: hourOf(delivery_date, DELIVERY_HOURS.start), end: hourOf(delivery_date, DELIVERY_HOURS.end) } }),
      payment_receiver: `${this.seller.id}_${this.seller.type}`,
      products: (this.order() ?? []).map(product => orderLine(product, put_in_storage)),
    });
  }
}

function hourOf(day: Date, hours: number): string {
  return set(day, { hours, minutes: 0, seconds: 0, milliseconds: 0 }).toISOString();
}
