import { computed, effect, inject, Injector, untracked } from '@angular/core';
import { type Id } from '../../../platform/records/product_records';
import { sameId } from '../../../platform/records/same_id';
import { type ClubApplication, wineClubs } from '../../../platform/client/calls/wine_club_calls';
import { WineClubModel } from '../../../platform/records/wine_club_model';
import { type ApiCalls } from '../../../common/api/api_calls';
import { type AddressModel } from '../../../common/customer/address_model';
import { type TotalsAnswer } from '../../../common/ordering/order_choices';
import { findClub } from '../../../common/clubs/find_club';
import { type CheckoutData } from '../checkout_data';
import { CheckoutService } from '../checkout_service';
import { type WaysOfDelivery } from '../delivery/address_check';
import { waySteps } from '../delivery/way_steps';
import { NothingToBuy } from '../nothing_to_buy';
import { paymentMethodStep } from '../payments/payment_method_step';
import { paymentToken } from '../../../common/ordering/payment_token';
import { totalIn } from '../../../common/ordering/price_rows';
import { reportCheckout, type Sale } from '../../../common/ordering/sale';
import { type OrderLookup } from '../../../common/ordering/order_lookup';
import { checkoutStep, markup, type CheckoutSection } from '../step';
import { giftStep } from '../steps/gift/gift_step';
import { phoneNumberStep } from '../steps/phone/phone_number_step';
import { AddonsSelectorComponent } from './addons_selector';
import { ClubFulfillersSelectorComponent } from './club_fulfillers_selector';
import { clubPriceRows } from './club_price_rows';
import { SubscriptionPeriodSelectorComponent } from './subscription_period_selector';

/** A membership in a wine club: bottles that come, or wait at a store, until the member cancels. */
export class ClubCheckoutService extends CheckoutService<WineClubModel, ClubApplication> {
  protected override readonly kept = ['addons', 'fulfiller', 'gift_data', 'limited_cycles'] as const;
  private readonly injector = inject(Injector);
  private readonly hasManyFulfillers = computed(() => Boolean(this.order()?.hasManyFulfillers));

  // ---- Steps

  private readonly way = waySteps(this, {
    availableOfferTypes: computed(() => {
      const club = this.order();
      return [...(club?.hasPickup() ? (['pick_up'] as const) : []), ...(club?.hasDelivery() || club?.hasShipping() ? (['delivery'] as const) : [])];
    }),
    hasManyFulfillers: this.hasManyFulfillers,
  });
  private readonly locationStep = checkoutStep('fulfiller', ClubFulfillersSelectorComponent, {
    fulfillers: computed(() => this.order()?.fulfillers ?? []),
    fulfillerSelected: fulfiller => this.onCheckoutDataChange({ fulfiller }, false, false),
  });
  private readonly planStep = checkoutStep('addons', AddonsSelectorComponent, {
    addons: computed(() => this.order()?.selectableAddons ?? []),
    cycle: computed(() => this.order()?.cycle),
    addonSelected: addon => this.onCheckoutDataChange({ addons: [addon] }),
  });
  private readonly phoneNumberStep = phoneNumberStep(this, true);
  private readonly paymentMethodStep = paymentMethodStep(this);
  private readonly periodStep = checkoutStep('limited_cycles', SubscriptionPeriodSelectorComponent, {
    billingCycle: computed(() => this.order()?.cycle_friendly_name ?? ''),
    limitedCycleOptions: computed(() => this.order()?.limited_cycle_options ?? []),
    cycleChanged: limited_cycles => this.onCheckoutDataChange({ limited_cycles }, false, false),
  });
  private readonly giftStep = giftStep(this, 'Is it a gift?');

  protected override sections(): readonly CheckoutSection[] {
    const club = this.order();
    if (!club) return [];
    const offerType = this.checkoutData().offer_type;
    const { offerTypeStep, addressStep } = this.way;
    if (!offerType) return [{ section: 'Order Info', steps: [offerTypeStep] }];
    const isPickup = offerType === 'pick_up';
    if (!isPickup && !this.addressCheck.isServed()) return [{ section: 'Order Info', steps: [offerTypeStep, addressStep] }];

    const location = club.hasManyFulfillers ? [this.locationStep] : [];
    const plan = club.hasSelectableAddons ? [this.planStep] : [];
    const payment = [this.paymentMethodStep, ...(club.limited_cycle_enabled ? [this.periodStep] : [])];
    return [
      { section: 'Order Info', steps: [offerTypeStep, ...location, ...(isPickup ? [] : [addressStep]), this.phoneNumberStep, ...(isPickup ? plan : [])] },
      { section: 'Payment Method', steps: [...payment, ...(isPickup ? [] : plan)] },
      { section: 'More Options', steps: [this.giftStep] },
    ];
  }

  override boughtLines(): readonly string[] {
    return [this.order()?.name ?? ''];
  }

  override shouldDisableExpantion(isFirstSection: boolean): boolean {
    return super.shouldDisableExpantion(isFirstSection) || (!isFirstSection && !this.checkoutData().offer_type);
  }

  /** Any store that serves the address will do; the club knows how its bottles travel. */
  protected override async waysTo(address: AddressModel): Promise<WaysOfDelivery> {
    const { delivery, shipping } = await super.waysTo(address);
    if (!delivery && !shipping) return {};
    return this.order()?.hasDelivery() ? { delivery: true } : { shipping: true };
  }

  // ---- The club

  protected override firstChoices(): CheckoutData {
    const { fulfillers: [fulfiller] = [], selectableAddons: [addon] = [] } = untracked(this.order) ?? {};
    return { ...super.firstChoices(), ...(fulfiller && { fulfiller }), ...(addon && { addons: [addon] }) };
  }

  /** Only the server knows whether somebody is a member, so it is asked for each customer. */
  protected override loadItems(): void {
    const visitor = computed(() => (this.customer().isReady ? `customer ${this.customerId()}` : undefined));
    effect(() => void (visitor() && untracked(() => this.tryToLoad(() => this.loadClub()))), { injector: this.injector });
  }

  private async loadClub(): Promise<void> {
    const club = await this.takeClub();
    this.isUnavailable.set(club.isSubscribed);
    this.checkoutData.update(data => ({ ...this.firstChoices(), ...data }));
    this.priceMayChange();
    reportCheckout(this.trail().kind, () => this.trackBeginCheckout(club));
  }

  private async takeClub(): Promise<WineClubModel> {
    const club = await this.fetchClub();
    this.order.set(club);
    // A plan that is no longer offered is not paid for.
    this.checkoutData.update(({ addons, ...data }) => ({
      ...data,
      ...(addons && { addons: club.selectableAddons.filter(({ id }) => addons.some(chosen => sameId(chosen.id, id))) }),
    }));
    return club;
  }

  /** The id of the club's owner. */
  private ownerId: Id | undefined;

  private async fetchClub(): Promise<WineClubModel> {
    const found = await findClub(this.api, this.configManager, this.purchase.merchantId, this.purchase.contextId);
    if (!found) throw new NothingToBuy('No wine club with that id');
    this.ownerId = found.ownerId;
    return new WineClubModel(found.club);
  }

  override getErrorText(): string {
    const club = this.order();
    return club?.isSubscribed ? markup`<p>You are already subscribed to <b>${club.name}</b></p>` : '<p>Wine club does not exist</p>';
  }

  // ---- The membership

  protected override async renewPrices(): Promise<void> {
    await this.takeClub();
  }

  protected override async getTotal(): Promise<TotalsAnswer | null> {
    const { offer_type = 'pick_up' } = this.checkoutData();
    if (offer_type !== 'pick_up') await this.addressCheck.settled();
    const data = this.checkoutData();
    const club = this.order();
    if (!club) return null;
    // Without an address nobody has found out yet that the bottles come by parcel.
    const isParcel = data.offer_type === 'delivery' && !club.hasDelivery();
    return { payment_details: { price_descriptors: clubPriceRows(club, isParcel ? 'shipping' : (data.offer_type ?? 'pick_up'), data) } };
  }

  override shouldEnablePlaceOrder(): boolean {
    const { offer_type, phone_number, address } = this.checkoutData();
    const hasPlace = offer_type === 'pick_up' || Boolean(address);
    return Boolean(offer_type && phone_number) && hasPlace && super.shouldEnablePlaceOrder();
  }

  protected override request(): ClubApplication {
    const { offer_type = 'pick_up', address, phone_number, fulfiller, addons, limited_cycles, gift_data } = this.checkoutData();
    // The server takes a gift to nobody.
    if (gift_data?.is_a_gift && !gift_data.name) throw 'Gift name is missing';
    if (gift_data?.is_a_gift && !gift_data.phone_number) throw 'Gift phone number is missing';
    return {
      customer: {
        address_id: offer_type === 'pick_up' ? null : (address?.id ?? null),
        payment_token: paymentToken(this.checkoutData()) ?? null,
        phone_number: phone_number ?? null,
      },
      order: { offer_type },
      fulfiller: fulfiller?.entity_str,
      addons: addons?.map(({ id }) => ({ id })),
      limited_cycles,
      gift_info: { ...gift_data },
    };
  }

  override send(application: ClubApplication, api: ApiCalls): PromiseLike<unknown> {
    return wineClubs(api).subscribe(this.ownerId, this.order()!.id, application);
  }

  protected override orderContent(): string {
    return `wine club ${this.purchase.contextId}`;
  }

  protected override lookup(): OrderLookup {
    const { contextId: clubId, merchantId } = this.purchase;
    return { of: 'club', clubId, merchantId, mainMerchantId: this.configManager.mainMerchantId };
  }

  override getOrderId() {
    return this.order()?.id;
  }

  /** With the extras that are chosen from the start, as everything chosen counts when it is bought. */
  protected override trackBeginCheckout(club: WineClubModel): void {
    const total = totalIn(clubPriceRows(club, 'pick_up', this.checkoutData())) ?? 0;
    this.analytics.beginSubscriptionCheckout({ id: club.id, plan_name: club.name ?? '', total_amount: total / 100 });
  }

  protected override sale(): Sale {
    return { of: 'membership', plan: this.order()?.name ?? '' };
  }
}
