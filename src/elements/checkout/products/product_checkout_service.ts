import { computed, effect, signal, untracked } from '@angular/core';
import { type ScheduleWindow } from '../../../common/texts/schedule_texts';
import { type OfferType } from '../../../platform/client/records';
import { type ShippingOption, type TotalsAnswer } from '../../../common/ordering/order_choices';
import { waySteps } from '../delivery/way_steps';
import { paymentMethodStep } from '../payments/payment_method_step';
import { giftStep } from '../steps/gift/gift_step';
import { phoneNumberStep } from '../steps/phone/phone_number_step';
import { takeCoupons } from '../../../platform/cart/brought_coupon';
import { checkoutStep, type CheckoutSection, type CheckoutStep } from '../step';
import { CurbsidePickupComponent } from '../steps/curbside/curbside_pickup';
import { isTaken, TransactionOptionsComponent } from '../steps/options/transaction_options';
import { ShippingMethodComponent } from '../steps/shipping/shipping_method';
import { DeliveryTimesComponent } from '../steps/times/delivery_times';
import { BaseProductCheckoutService } from './base_product_checkout_service';
import { paymentOf, retailOrder } from '../../../common/ordering/order_body';
import { type CheckoutErrorInfo } from '../../../common/ordering/checkout_errors';
import { type Extras, OrderExtras } from '../../../common/ordering/order_extras';
import { type Coupons, couponInPlaceOf, keepGoodCoupon } from '../../../common/ordering/keep_good_coupon';
import { hasPassed, isSameWindow } from '../../../common/ordering/store_window';
import { type Purchase } from '../checkout_service';
import { type CheckoutData } from '../checkout_data';
import { sameId } from '../../../platform/records/same_id';

/** A shopper's order at a store: picked up, delivered or shipped. */
export class ProductCheckoutService extends BaseProductCheckoutService {
  private readonly extras = new OrderExtras(this.transactions);
  private readonly windows = computed(() => this.extras.current().windows);
  private readonly windowsLoad = {
    state: computed(() => (this.extras.lacksWindows() ? 'failed' : this.totals.outcome() ? 'ready' : 'loading')),
    reload: () => this.totals.reload(),
  };
  private readonly shippingOptions = signal<readonly ShippingOption[] | undefined>(undefined);

  private readonly offerType = computed(() => this.checkoutData().offer_type);
  /** A parcel service is not tipped. */
  private readonly takesTip = computed(() => {
    const { allowPickupTip, allowDeliveryTip } = this.merchant;
    return Boolean(this.offerType() === 'pick_up' ? allowPickupTip : this.offerType() === 'delivery' && allowDeliveryTip);
  });

  protected override readonly kept = [
    'coupon',
    'couponBefore',
    'curbside_pickup',
    'delivery_times',
    'gift_data',
    'order_note',
    'pickup_dates',
    'shipping_option',
    'store_credit',
    'timeIsFor',
    'tips',
    'transaction_options',
  ] as const;

  constructor(purchase: Purchase) {
    super(purchase);
    effect(onCleanup => {
      if (this.customer().isReady)
        onCleanup(untracked(() => takeCoupons('page', name => this.onCheckoutDataChange(couponInPlaceOf(this.checkoutData(), name)))));
    });
    const choose = (coupons: Coupons) => this.onCheckoutDataChange(coupons, false, coupons.coupon !== this.checkoutData().coupon);
    keepGoodCoupon(this.totals, this.checkoutData, choose, text => this.messages.showError(text, { isSticky: true }));
  }

  // ---- Steps

  private readonly notesAdded = (order_note: string) => this.onCheckoutDataChange({ order_note }, false, false);

  private readonly way = waySteps(this, {
    availableOfferTypes: [
      ...(this.merchant.pickup ? (['pick_up'] as const) : []),
      ...(this.merchant.delivery || this.merchant.shipping ? (['delivery'] as const) : []),
    ],
  });
  private readonly phoneNumberStep = phoneNumberStep(this);
  private readonly deliveryTimesStep = checkoutStep('delivery_times', DeliveryTimesComponent, {
    options: this.windows,
    load: this.windowsLoad,
    windowSelected: (delivery_times, advance) => {
      this.picked.set(delivery_times, this.windows().includes(delivery_times));
      this.onCheckoutDataChange({ delivery_times }, advance);
    },
    notesAdded: this.notesAdded,
  });
  private readonly pickupDatesStep = checkoutStep('pickup_dates', DeliveryTimesComponent, {
    options: this.windows,
    load: this.windowsLoad,
    windowSelected: (pickup_dates, advance) => this.onCheckoutDataChange({ pickup_dates }, advance),
    notesAdded: this.notesAdded,
  });
  private readonly shippingMethodStep = checkoutStep('shipping_method', ShippingMethodComponent, {
    shippingOptions: this.shippingOptions,
    optionSelected: shipping_option => this.onCheckoutDataChange({ shipping_option }),
    notesAdded: this.notesAdded,
  });
  private readonly curbsidePickupStep = checkoutStep('curbside_pickup', CurbsidePickupComponent, {
    curbsidePickup: computed(() => this.extras.current().curbsidePickup!),
    curbsidePickupClick: (curbside_pickup, advance) => this.onCheckoutDataChange({ curbside_pickup }, advance),
  });
  private readonly paymentMethodStep = paymentMethodStep(this);
  private readonly giftStep = giftStep(this, 'Is it a gift?');
  private readonly transactionOptionsStep = checkoutStep(
    'transaction_options',
    TransactionOptionsComponent,
    {
      options: computed(() => this.extras.current().options),
      optionsAdded: transaction_options => this.onCheckoutDataChange({ transaction_options }),
    },
    { alwaysOpen: true },
  );

  protected override sections(): readonly CheckoutSection[] {
    const offerType = this.offerType();
    if (!offerType) return [{ section: 'Order Info', steps: [this.way.offerTypeStep] }];
    if (offerType !== 'pick_up' && !this.addressCheck.isServed()) return [{ section: 'Order Info', steps: [this.way.offerTypeStep, this.way.addressStep] }];
    const { options, curbsidePickup } = this.extras.current();
    return [
      { section: 'Order Info', steps: [this.way.offerTypeStep, ...this.stepsOfWay(offerType, Boolean(curbsidePickup)), this.phoneNumberStep] },
      { section: 'Payment Method', steps: [this.paymentMethodStep, ...(this.takesTip() ? [this.tipStep] : [])] },
      { section: 'More Options', steps: [this.giftStep, ...(options.length > 0 ? [this.transactionOptionsStep] : [])] },
    ];
  }

  private stepsOfWay(offerType: OfferType, hasCurbsidePickup: boolean): CheckoutStep[] {
    if (offerType === 'pick_up') return [this.pickupDatesStep, ...(hasCurbsidePickup ? [this.curbsidePickupStep] : [])];
    return [this.way.addressStep, offerType === 'delivery' ? this.deliveryTimesStep : this.shippingMethodStep];
  }

  override shouldDisableExpantion(isFirstSection: boolean): boolean {
    return super.shouldDisableExpantion(isFirstSection) || (!isFirstSection && !this.offerType());
  }

  override shouldEnableStoreCredit(): boolean {
    return !this.hasGiftCards() && this.customer().enableStoreCreditUse(this.merchant);
  }

  // ---- The order

  protected override formatOrder() {
    const data = this.checkoutData();
    // What isn't offered for this way stays a wish, and is there again for the other one.
    const transaction_options = this.extras.current().options.filter(option => isTaken(option, data));
    return retailOrder({ ...data, transaction_options }, this.order() ?? [], this.takesTip());
  }

  protected override formatCustomer() {
    const data = this.checkoutData();
    return { phone_number: data.phone_number, payment_method: paymentOf(data), ...(data.offer_type !== 'pick_up' && { address: data.address }) };
  }

  protected override async getTotal(isNewest: () => boolean): Promise<TotalsAnswer | null> {
    await this.addressCheck.settled();
    const { offer_type, address } = this.checkoutData();
    if (!isNewest() || !offer_type || (offer_type !== 'pick_up' && !address)) return null;
    const { merchantId } = this.purchase;
    if (!(await this.extras.load({ merchantId, offer_type, address, products: this.order() }, this.formatOrder(), isNewest))) return null;
    this.chooseFirst(this.extras.current());
    const answer = await this.transactions.getTotal(this.formatCustomer(), this.formatOrder(), this.transactionData(), window.location.href);
    if (isNewest() && offer_type === 'shipping') this.takeShipping(answer);
    return answer;
  }

  /** Takes the earliest time until the shopper says otherwise. */
  private chooseFirst({ curbsidePickup, windows }: Extras): void {
    this.checkoutData.update(data => {
      return {
        ...data,
        // What the cart no longer allows has left the screen, and leaves the order too.
        ...(this.hasGiftCards() && { store_credit: false }),
        ...(data.offer_type === 'pick_up' && { curbside_pickup: data.curbside_pickup && curbsidePickup }),
        ...(data.offer_type === 'pick_up' && { pickup_dates: hasPassed(data.pickup_dates, windows) ? windows[0] : (data.pickup_dates ?? windows[0]) }),
        ...(data.offer_type === 'delivery' && { delivery_times: this.timeFor(data, windows), timeIsFor: data.address?.id }),
      };
    });
  }

  /** Times that the shopper has picked, and whether the store had offered them; the others are days of his own. */
  private readonly picked = new Map<ScheduleWindow, boolean>();

  /**
   * Another address may have other times; null asks the shopper again. At the same address a time stays until it has passed.
   * Whoever is just buying then reads that it has changed.
   */
  private timeFor({ address, delivery_times: chosen, timeIsFor }: CheckoutData, windows: readonly ScheduleWindow[]): CheckoutData['delivery_times'] {
    if (chosen === undefined) return windows[0];
    if (chosen === null || windows.some(window => isSameWindow(window, chosen))) return chosen;
    if (sameId(address?.id, timeIsFor)) return hasPassed(chosen, windows) ? windows[0] : chosen;
    const wasOffered = this.picked.get(chosen);
    if (wasOffered === undefined) return windows[0];
    if (!wasOffered) return chosen;
    return windows.length > 0 ? null : undefined;
  }

  protected override afterFailure(info: CheckoutErrorInfo): void {
    super.afterFailure(info);
    this.extras.forgetTimes();
    this.priceMayChange();
  }

  private takeShipping({ shipping_options, shipping_option }: TotalsAnswer): void {
    this.shippingOptions.set(shipping_options ?? []);
    if (shipping_option) this.checkoutData.update(data => ({ ...data, shipping_option }));
  }
}
