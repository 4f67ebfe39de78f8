/*
 * Runs the checkout of a store order: it decides which steps are shown, takes in what the shopper
 * enters and asks the server for extras and totals. The steps report their choices to
 * onCheckoutDataChange; a new offer type or address also starts the address check. getTotal waits
 * for that check, loads options and time windows, fills in first choices and then asks for the
 * total. The extras and shipping options it leaves in signals feed the steps and sections(), so
 * steps can appear as answers arrive.
 */
import { computed, signal } from '@angular/core';
import { type ScheduleWindow } from '../../../common/products/schedule_texts';
import { preferredMerchants } from '../../stores/store_calls';
import { type CheckoutData, type OfferType, type ShippingOption, type TotalsAnswer, type TransactionOption } from '../checkout_data';
import { AddressCheck } from '../delivery/address_check';
import { checkoutStep, type CheckoutSection, type CheckoutStep } from '../step';
import { AddressSelectorComponent } from '../steps/address/address_selector';
import { CurbsidePickupComponent } from '../steps/curbside/curbside_pickup';
import { GiftSelectionComponent } from '../steps/gift/gift_selection';
import { OfferTypeSelectorComponent } from '../steps/offer_type/offer_type_selector';
import { TransactionOptionsComponent } from '../steps/options/transaction_options';
import { EditPhoneNumberComponent } from '../steps/phone/edit_phone_number';
import { PaymentMethodComponent } from '../payments/payment_method';
import { ShippingMethodComponent } from '../steps/shipping/shipping_method';
import { DeliveryTimesComponent } from '../steps/times/delivery_times';
import { TipComponent } from '../steps/tip/tip';
import { BaseProductCheckoutService } from './base_product_checkout_service';
import { paymentOf, retailOrder } from './order_body';
import { OrderExtras } from './order_extras';

/** A shopper's order at a store: picked up, delivered or shipped. */
export class ProductCheckoutService extends BaseProductCheckoutService {
  /**
   * The first merchant of the answer tells which offer types an address has; no merchant gives {},
   * so none. This field, windows and shippingOptions must stay above the steps: fields are
   * initialized in order, and the steps read these while they are built.
   */
  private readonly addressCheck = new AddressCheck(this, async address => {
    const { merchants } = await preferredMerchants(this.api, { entityId: this.customer().id, address, currentMerchantId: this.merchant.id });
    return merchants[0]?.offer_types ?? {};
  });
  private readonly extras = new OrderExtras();
  private readonly windows = computed(() => this.extras.current()?.windows ?? []);
  private readonly shippingOptions = signal<readonly ShippingOption[] | undefined>(undefined);

  private readonly offerType = computed(() => this.checkoutData().offer_type);
  /** A parcel service is not tipped. */
  private readonly takesTip = computed(() => {
    const { allowPickupTip, allowDeliveryTip } = this.merchant;
    // Shipping, or no choice yet, gives false whatever the store allows. The result decides both
    // whether the tip step is shown and what formatOrder passes on.
    return Boolean(this.offerType() === 'pick_up' ? allowPickupTip : this.offerType() === 'delivery' && allowDeliveryTip);
  });

  // ---- Steps

  private readonly notesAdded = (order_note: string) => this.onCheckoutDataChange({ order_note }, false, false);

  /**
   * A store that only ships still offers 'delivery' here. The list is built once, together with
   * the service, so the merchant must be known by then.
   */
  private readonly offerTypeStep = checkoutStep('offerType', OfferTypeSelectorComponent, {
    // The address decides between delivery and shipping.
    availableOfferTypes: [
      ...(this.merchant.pickup ? (['pick_up'] as const) : []),
      ...(this.merchant.delivery || this.merchant.shipping ? (['delivery'] as const) : []),
    ],
    offerTypeSelected: offer_type => {
      this.onCheckoutDataChange({ offer_type }, true);
      this.analytics.trackEvent('Checkout', 'OfferTypeChanged', offer_type);
    },
  });
  private readonly addressStep = checkoutStep(
    'address',
    AddressSelectorComponent,
    {
      undeliverableAddresses: this.addressCheck.undeliverableAddresses,
      addressSelected: (address, advance) => this.onCheckoutDataChange({ address }, advance),
    },
    { isPassedOver: () => Boolean(this.checkoutData().address) },
  );
  private readonly phoneNumberStep = checkoutStep(
    'phone_number',
    EditPhoneNumberComponent,
    {
      initPhoneNumber: computed(() => this.customer().phone_number),
      phoneNumberAdded: (phone_number, advance) => this.onCheckoutDataChange({ phone_number }, advance, false),
    },
    { isPassedOver: () => Boolean(this.checkoutData().phone_number) },
  );
  /**
   * This step and the pickup one show the same windows, which askForExtras fills with delivery
   * times or pickup days by offer type. They are two steps because each stores its choice under a
   * key of its own.
   */
  private readonly deliveryTimesStep = checkoutStep('delivery_times', DeliveryTimesComponent, {
    options: this.windows,
    windowSelected: (delivery_times, advance) => this.onCheckoutDataChange({ delivery_times }, advance),
    notesAdded: this.notesAdded,
  });
  private readonly pickupDatesStep = checkoutStep('pickup_dates', DeliveryTimesComponent, {
    options: this.windows,
    windowSelected: (pickup_dates, advance) => this.onCheckoutDataChange({ pickup_dates }, advance),
    notesAdded: this.notesAdded,
  });
  private readonly shippingMethodStep = checkoutStep('shipping_method', ShippingMethodComponent, {
    shippingOptions: this.shippingOptions,
    optionSelected: shipping_option => this.onCheckoutDataChange({ shipping_option }),
    notesAdded: this.notesAdded,
  });
  /**
   * The assertions rest on sections(), which lists this step only when the loaded extras have a
   * curbsidePickup.
   */
  private readonly curbsidePickupStep = checkoutStep('curbside_pickup', CurbsidePickupComponent, {
    curbsidePickup: computed(() => this.extras.current()!.curbsidePickup!),
    curbsidePickupClick: (curbside_pickup, advance) => this.onCheckoutDataChange({ curbside_pickup }, advance),
  });
  private readonly paymentMethodStep = checkoutStep('credit_card', PaymentMethodComponent, {
    creditCardAdded: (credit_card, advance) => this.onCheckoutDataChange({ credit_card }, advance),
  });
  private readonly tipStep = checkoutStep('tip', TipComponent, {
    currentSubtotal: this.currentSubtotal,
    tipSelected: (tip, advance) => this.onCheckoutDataChange({ tip }, advance),
  });
  private readonly giftStep = checkoutStep('gift_data', GiftSelectionComponent, {
    defaultName: 'Is it a gift?',
    giftDataAdded: gift_data => this.onCheckoutDataChange({ gift_data }, false, false),
  });
  private readonly transactionOptionsStep = checkoutStep(
    'transaction_options',
    TransactionOptionsComponent,
    {
      options: computed(() => this.extras.current()?.options ?? []),
      optionsAdded: transaction_options => this.onCheckoutDataChange({ transaction_options }),
    },
    { alwaysOpen: true },
  );

  /**
   * The list grows with what is known: first the offer type alone, then the address until it is
   * served, then the rest. Steps for options and curbside pickup join once the extras have loaded.
   * The arrays are new on each call, but the step objects in them are the same.
   */
  protected override sections(): readonly CheckoutSection[] {
    const offerType = this.offerType();
    if (!offerType) return [{ section: 'Order Info', steps: [this.offerTypeStep] }];
    if (offerType !== 'pick_up' && !this.addressCheck.isServed()) return [{ section: 'Order Info', steps: [this.offerTypeStep, this.addressStep] }];
    const { options = [], curbsidePickup } = this.extras.current() ?? {};
    return [
      { section: 'Order Info', steps: [this.offerTypeStep, ...this.stepsOfWay(offerType, Boolean(curbsidePickup)), this.phoneNumberStep] },
      { section: 'Payment Method', steps: [this.paymentMethodStep, ...(this.takesTip() ? [this.tipStep] : [])] },
      { section: 'More Options', steps: [this.giftStep, ...(options.length > 0 ? [this.transactionOptionsStep] : [])] },
    ];
  }

  private stepsOfWay(offerType: OfferType, hasCurbsidePickup: boolean): CheckoutStep[] {
    if (offerType === 'pick_up') return [this.pickupDatesStep, ...(hasCurbsidePickup ? [this.curbsidePickupStep] : [])];
    return [this.addressStep, offerType === 'delivery' ? this.deliveryTimesStep : this.shippingMethodStep];
  }

  override shouldDisableExpantion(isFirstSection: boolean): boolean {
    return super.shouldDisableExpantion(isFirstSection) || (!isFirstSection && !this.offerType());
  }

  // ---- Changes

  override onCheckoutDataChange(change: Partial<CheckoutData>, advance = false, notify = true): void {
    const before = this.checkoutData();
    // An offer type in the change counts even if it is the same one again, an address only when
    // its id differs. Choosing address 7 again goes straight to the base class; going from 7 to 9
    // starts a new check.
    const isOfWay = 'offer_type' in change || ('address' in change && change.address?.id !== before.address?.id);
    if (!isOfWay) return super.onCheckoutDataChange(change, advance, notify);
    // Remembered first, because the change may move the current step and advancing has to start
    // where the shopper was. The base call gets advance = false, since the address check must
    // answer before the next step is known.
    const from = this.progress.current();
    // Each way has a tip of its own.
    super.onCheckoutDataChange({ ...change, ...('offer_type' in change && { tip: undefined }) }, false, notify);
    this.addressCheck.start().then(
      () => advance && this.progress.advance(from),
      () => undefined, // The request for the total fails with it, and says so.
    );
  }

  override shouldEnableStoreCredit(): boolean {
    // Gift cards rule out store credit, whatever the customer and the store allow.
    return !this.hasGiftCards() && this.customer().enableStoreCreditUse(this.merchant);
  }

  // ---- The order

  protected override formatOrder() {
    return retailOrder(this.checkoutData(), this.order() ?? [], this.takesTip());
  }

  /**
   * For pickup the address is left out even if checkoutData holds one.
   */
  protected override formatCustomer() {
    const data = this.checkoutData();
    return { phone_number: data.phone_number, payment_method: paymentOf(data), ...(data.offer_type !== 'pick_up' && { address: data.address }) };
  }

  /**
   * Null means that there is nothing to ask yet or that a newer call has taken over. isNewest is
   * asked again after each wait, so that an outdated call does not overwrite the signals of a
   * newer one.
   */
  protected override async getTotal(isNewest: () => boolean): Promise<TotalsAnswer | null> {
    await this.addressCheck.settled();
    // Read after the wait, so that changes made during the check are seen.
    const { offer_type, address } = this.checkoutData();
    if (!isNewest() || !offer_type || (offer_type !== 'pick_up' && !address)) return null;
    // The key names what the extras are asked for: offer type, address and order. For pickup
    // without an address its second entry is null, as JSON writes undefined in an array that way.
    const extras = await this.extras.load(JSON.stringify([offer_type, address?.id, this.order()]), () => this.askForExtras());
    if (!isNewest()) return null;
    this.extras.current.set(extras);
    // Has to come before the request below: formatOrder reads checkoutData, which by then holds
    // the required options and a first time window.
    this.chooseFirst(extras.options, extras.windows);
    const answer = (await this.transactions.getTotal(this.formatCustomer(), this.formatOrder(), this.transactionData(), window.location.href)) as TotalsAnswer;
    if (isNewest() && offer_type === 'shipping') this.takeShipping(answer);
    return answer;
  }

  /**
   * Both requests are under way before either is awaited, and if one fails the whole call rejects.
   * The table holds functions, so looking up an offer type sends only the request of that type;
   * shipping gets an empty list without asking.
   */
  private async askForExtras(): Promise<[readonly TransactionOption[], readonly ScheduleWindow[]]> {
    const { offer_type = 'pick_up', address } = this.checkoutData();
    const { merchantId } = this.purchase;
    const order = this.formatOrder();
    const options = this.transactions.getOrderOptions(merchantId, offer_type, order);
    const windows = {
      pick_up: () => this.transactions.getPickupDays(merchantId, order),
      delivery: () => this.transactions.getDeliveryTimes(merchantId, address, order),
      shipping: () => [],
      purchase_order: () => [],
    }[offer_type]();
    const [{ order_options }, offered] = await Promise.all([options, windows]);
    return [(order_options ?? []) as unknown as TransactionOption[], offered ?? []];
  }

  /** What the store requires, and the earliest time, until the shopper says otherwise. */
  private chooseFirst(options: readonly TransactionOption[], windows: readonly ScheduleWindow[]): void {
    // With A (required), B and C on offer and B and D chosen before, A and B remain: a choice that
    // is no longer offered drops out. A time already set is kept; otherwise the first window is
    // taken, which is undefined when there are none.
    this.checkoutData.update(data => {
      const chosen = data.transaction_options ?? [];
      return {
        ...data,
        transaction_options: options.filter(({ key, required }) => required || chosen.some(other => other.key === key)),
        ...(data.offer_type === 'pick_up' && { pickup_dates: data.pickup_dates ?? windows[0] }),
        ...(data.offer_type === 'delivery' && { delivery_times: data.delivery_times ?? windows[0] }),
      };
    });
  }

  private takeShipping({ shipping_options, shipping_option }: TotalsAnswer): void {
    this.shippingOptions.set(shipping_options ?? []);
    // Without an option in the answer, the one in checkoutData stays.
    if (shipping_option) this.checkoutData.update(data => ({ ...data, shipping_option }));
  }
}
