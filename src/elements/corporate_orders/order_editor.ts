import { computed, DestroyRef, effect, inject, linkedSignal, type Signal, signal, untracked } from '@angular/core';
import { type CompressedCart } from '../../platform/cart/cart_records';
import { hasChanges } from '../../platform/cart/unsaved_changes';
import { type Id } from '../../platform/records/product_records';
import { type CorporateOrderRecord } from '../../platform/records/corporate_order_records';
import { sameId } from '../../platform/records/same_id';
import { orvaliaWidget } from '../../platform/runtime/orvalia_widget';
import { CART_STORE } from '../../common/cart_store';
import { loaded } from '../../common/loading/loaded';
import { cents, sumOf } from '../../platform/cart/money';
import { type ApiCalls } from '../../common/api/api_calls';
import { buy, shownSince, type Till } from '../../common/ordering/buy';
import { OpenForms } from '../../common/ordering/open_forms';
import { lookUp } from '../../common/ordering/order_lookup';
import { noteThanks } from '../../common/ordering/order_note';
import { findEarlierOrder, hasNews, type OrderTrail, type PlacedOnce } from '../../common/ordering/order_placement';
import { reportCheckout, soldLine } from '../../common/ordering/sale';
import { type Offer, OrderChanged } from '../../common/ordering/slip';
import { Session } from '../../common/customer/session';
import { formatPrice } from '../../common/products/format_price';
import { CartModel } from '../../common/products/cart_model';
import { MessageService } from '../../common/dialogs/message_service';
import { Messages } from '../../common/host/messages';
import { type Toast } from '../../common/toasts/page_toast';
import { keepStored, readStored, removeStored } from '../../platform/client/page_storage';
import { ANALYTICS_DISPATCHER } from '../../common/services/page_services';
import { type ReportedProduct } from '../../platform/analytics/analytics_records';
import { SarvikApiService } from '../../common/api/sarvik_api_service';
import { SignedInUser } from '../../common/customer/signed_in_user';
import { CorporateOrder, giftsText } from './corporate_order';
import { corporateOrders } from '../../platform/client/calls/corporate_order_calls';
import { type CorporateOrderRecipient } from './corporate_order_recipient';
import { GiftChange } from './gift_change';
import { NewestJob } from './newest_job';
import { type LineProblem, type RecipientsFile } from './recipients/recipients_file';

/**
 * The customer's current order at a merchant, and what the steps do to it. It outlives them: whatever was asked for in a
 * step reaches the server, and its answer the order, also when the customer has gone on meanwhile.
 */
export class OrderEditor implements Till {
  readonly api = inject(SarvikApiService);
  private readonly analytics = inject(ANALYTICS_DISPATCHER);
  private readonly calls = corporateOrders(this.api);
  private readonly cartStore = inject(CART_STORE);
  private readonly user = inject(SignedInUser);
  private readonly messages = inject(Messages);
  private readonly questions = inject(MessageService);
  readonly session = inject(Session);
  readonly openForms = inject(OpenForms);

  readonly customerId = this.user.id;

  readonly request = loaded({
    for: () => (this.user.id() === undefined || !this.merchantId() ? undefined : { customerId: this.user.id(), merchantId: this.merchantId() }),
    ask: async ({ merchantId }) => {
      try {
        return await this.calls.getCurrent(merchantId);
      } catch (reason) {
        this.messages.showError('Could not get corporate order');
        throw reason;
      }
    },
  });
  readonly order = linkedSignal(() => {
    const record = this.request.value();
    return record && new CorporateOrder(record);
  });

  // ---- An order that was placed earlier

  /** Where the browser notes it: the server only tells of the draft. */
  private readonly note = computed(() => `ov_corporateOrder ${this.merchantId()} ${this.user.id()}`);
  private readonly placedId = linkedSignal(() => readStored(this.note()) ?? undefined);
  private readonly placed = loaded({
    for: () => (this.request.value() && this.placedId() ? { merchantId: this.merchantId(), id: this.placedId(), note: this.note() } : undefined),
    ask: async ({ merchantId, id, note }) => {
      const order = await this.calls.get(merchantId, id);
      if (order.state !== 'pending') removeStored(note);
      return order;
    },
  });
  /** A placed order can still be changed until it is approved. */
  readonly changeable = computed(() => (this.order()?.isDraft && this.placed.value()?.state === 'pending' ? this.placed.value() : undefined));

  openPlaced(): void {
    this.order.set(new CorporateOrder(this.changeable()!));
  }

  startAnother(): void {
    this.request.reload();
  }

  constructor(readonly merchantId: Signal<Id | undefined>) {
    inject(DestroyRef).onDestroy(this.cartStore.onCartChange(() => this.takeCartChange()));
    effect(() => {
      this.user.id();
      untracked(() => this.failure?.close());
    });
    effect(() => {
      if (this.request.value() && hasNews(this.trail())) untracked(() => void this.finishEarlierOrder());
    });
  }

  /**
   * Sends a change again for a customer whose session had run out. When it fails, only its answer may be lost: `find` looks for
   * what has become of it. Sent once more, it would be a second gift, or refused for ever.
   */
  private async change<Answer>(order: CorporateOrder, send: () => PromiseLike<Answer>, find: (stored: CorporateOrderRecord) => Answer | undefined) {
    try {
      return await this.session.keep(send);
    } catch (failure) {
      const found = await this.calls.get(this.merchantId(), order.id).then(find, () => undefined);
      if (found === undefined) throw failure;
      return found;
    }
  }

  // ---- Products: those of the page's cart

  readonly cart = computed(() => new CartModel(this.cartStore.getCartContent()));
  /** What is done to single products for money, such as a gift wrap. An order for many people has none of it. */
  readonly extrasInCart = computed(() => sumOf(this.cart().products.map(({ onlySelectedModifiersTotal: fees, quantity }) => fees * Number(quantity))));
  readonly priceOfCart = computed(() => sumOf([this.cart().sub_total, -this.extrasInCart()]));
  private readonly productsSaving = new NewestJob();
  /** The content that each order got last. */
  private readonly savedProducts = new WeakMap<CorporateOrder, string>();
  private isChoosing = false;
  private followsCart = false;

  /** A draft follows the cart from here on, until the function that is returned is called. */
  chooseProducts(): () => void {
    this.isChoosing = this.followsCart = true;
    return () => {
      this.isChoosing = false;
      this.followsCart = hasUnansweredChanges();
    };
  }

  /** What was placed is no cart any more, also when another tab has done it. */
  private isOpen(order: CorporateOrder | undefined): order is CorporateOrder {
    return order?.id !== undefined && order.isDraft && readStored(this.note()) !== String(order.id);
  }

  /** False when there are none, which the customer is told. */
  confirmProducts(): boolean {
    const cart = this.currentCart();
    const order = this.order();
    const hasProducts = order?.isDraft === false ? order.getSingleProductOrders().length > 0 : Boolean(cart.sub_total);
    if (hasProducts) void this.saveProducts(cart);
    else this.messages.showError('Add items to continue');
    return hasProducts;
  }

  private takeCartChange(): void {
    // While a cart is being loaded it is announced without its lines.
    if (!this.followsCart || orvaliaWidget().cartManager?.isCartReady === false) return;
    this.followsCart = this.isChoosing || hasUnansweredChanges();
    void this.saveProducts(this.currentCart());
  }

  /** The cart with the changes that the server has yet to answer. A frame knows it as it was announced. */
  private currentCart(): CompressedCart {
    return orvaliaWidget().cartManager?.getCart().getCompressedCart() ?? this.cartStore.getCartContent();
  }

  private saveProducts(cart: CompressedCart): Promise<boolean> {
    const order = this.order();
    if (!this.isOpen(order)) return Promise.resolve(false);
    const content = new CartModel(cart).constructCorporateOrdersCart();
    const text = JSON.stringify(content);
    return this.productsSaving.run(async () => {
      if (this.order() !== order || !this.isOpen(order) || this.savedProducts.get(order) === text) return true;
      try {
        const send = () => this.calls.updateProducts(this.merchantId(), order.id, content);
        order.updateProducts(await this.session.keep(send));
        this.savedProducts.set(order, text);
        return true;
      } catch {
        this.messages.showError("could not update order's products, please try again");
        return false;
      }
    });
  }

  // ---- Recipients

  /** False when there are none, which the customer is told. */
  confirmRecipients(): boolean {
    const hasReceivers = Boolean(this.order()?.getReceivers().length);
    if (!hasReceivers) this.messages.showError('Add recipients to continue');
    return hasReceivers;
  }

  /** `isAsked`: by the customer himself, who wants to hear of it also when there is nothing new. */
  saveRecipient(recipient: CorporateOrderRecipient, isAsked = false): Promise<boolean> {
    const order = this.order();
    const mustSave = isAsked && !recipient.isPending;
    if (!order || recipient.isBeingRemoved()) return Promise.resolve(false);
    // One more would make a placed order dearer, which takes a press that has shown by how much.
    if (!order.isDraft && recipient.id === '') {
      if (isAsked) this.messages.show('Press "Change Order" in the last step to order this gift');
      return Promise.resolve(true);
    }
    return recipient.saving.run(async () => {
      if (!mustSave && !recipient.hasChanges) return true;
      const { id } = recipient;
      try {
        await this.storeRecipient(order, recipient);
        this.messages.show(id ? 'Recipient updated' : 'Recipient created');
        return true;
      } catch {
        this.messages.showError(`could not ${id ? 'update' : 'create'} recipient, please try again`);
        return false;
      }
    });
  }

  async storeRecipient(order: CorporateOrder, recipient: CorporateOrderRecipient): Promise<void> {
    const { id, texts } = recipient;
    const record = recipient.toRecord();
    const saved = await this.change(
      order,
      () => (id ? this.calls.updateRecipient(this.merchantId(), order.id, id, record) : this.calls.createRecipient(this.merchantId(), order.id, record)),
      stored => (id ? undefined : order.findNewcomer(stored, texts)),
    );
    recipient.takeSaved(saved, texts);
  }

  /** A placed order is to have so many recipients from now on. True once the customer has seen what it comes to, and agrees. */
  private async agreesTo(order: CorporateOrder, recipients: (now: number) => number): Promise<boolean> {
    if (order.isDraft) return true;
    const { recipients: stored = [], ...fields } = await this.calls.get(this.merchantId(), order.id);
    order.updateProducts(fields);
    const count = recipients(stored.length);
    const [before, after] = [stored.length, count].map(number => formatPrice(order.placedTotal(number)));
    const question = `Your order comes to ${after} for ${count === 1 ? 'one recipient' : `${count} recipients`} then, and not to ${before}. Change it?`;
    return this.questions.confirm(question, { yes: 'Change Order', no: 'Back' });
  }

  /** The removals under way. Each answers whether it has succeeded. */
  private readonly removals = new Set<Promise<boolean>>();

  async removeRecipient(recipient: CorporateOrderRecipient): Promise<void> {
    const order = this.order();
    if (!order || recipient.isPending) return;
    const removal = this.remove(recipient, order);
    this.removals.add(removal);
    await removal;
    this.removals.delete(removal);
  }

  private async remove(recipient: CorporateOrderRecipient, order: CorporateOrder): Promise<boolean> {
    if (recipient.id) {
      recipient.isBeingRemoved.set(true);
      try {
        if (!(await this.agreesTo(order, now => now - 1))) return false;
        await this.change<unknown>(
          order,
          () => this.calls.deleteRecipient(this.merchantId(), order.id, recipient.id),
          ({ recipients }) => (recipients && !recipients.some(({ id }) => sameId(id, recipient.id))) || undefined,
        );
        this.messages.show('Recipient removed');
      } catch {
        this.messages.showError('Could not remove recipient, please try again');
        return false;
      } finally {
        recipient.isBeingRemoved.set(false);
      }
    }
    order.setRecipients(order.getRecipients().filter(({ key }) => key !== recipient.key));
    return true;
  }

  /** Lines of the file uploaded last that the customer should check. */
  readonly fileProblems = linkedSignal<unknown, readonly LineProblem[]>({ source: this.order, computation: () => [] });

  /** Puts those of a file in the place of all others. False when the customer doesn't want to pay for them. */
  async uploadRecipients(order: CorporateOrder, { recipients, problems }: RecipientsFile): Promise<boolean> {
    if (!(await this.agreesTo(order, () => recipients.length))) return false;
    // A recipient who was saved later would come on top.
    await Promise.all(order.getRecipients().map(({ saving }) => saving.isRunning() && saving.finish()));
    const before = new Set(order.getRecipients().map(({ id }) => String(id)));
    const uploaded = await this.change(
      order,
      () => this.calls.uploadRecipients(this.merchantId(), order.id, recipients),
      stored => {
        const { recipients: newcomers = [] } = stored;
        return newcomers.length === recipients.length && !newcomers.some(({ id }) => before.has(String(id))) ? stored : undefined;
      },
    );
    order.update(uploaded);
    this.fileProblems.set(problems);
    return true;
  }

  // ---- The end

  private readonly isBeingPlaced = signal(false);
  readonly isPlacing = this.isBeingPlaced.asReadonly();

  /** Sends the order off once the server has everything that the customer sees. */
  async place(): Promise<void> {
    const order = this.order();
    if (!order || this.isPlacing()) return;
    this.failure?.close();
    this.buyerId = this.user.id();
    this.isBeingPlaced.set(true);
    try {
      if (!(await this.productsSaving.finish())) return;
      if (order.getSingleProductOrders().length === 0) return void this.messages.showError('Add items to continue');
      // Nobody gets a gift who was just taken off the list.
      if ((await Promise.all(this.removals)).includes(false)) return;
      const unsaved = order.getRecipients().filter(recipient => recipient.isPending || recipient.hasChanges);
      const areSaved = await Promise.all(unsaved.map(recipient => this.saveRecipient(recipient)));
      if (areSaved.includes(false)) return;
      if (!order.hasRecipients()) return void this.messages.showError('Add recipients to continue');
      if (!order.isDraft) return await this.changeGifts(order);
      if (!(await this.mayLackAddresses(order))) return;

      const placed = await this.buy(this);
      if (placed) await this.finish(placed);
    } finally {
      this.isBeingPlaced.set(false);
    }
  }

  /** What the customer has agreed to is on its way. */
  readonly isSending = signal(false);

  private async buy(till: Till): Promise<PlacedOnce | undefined> {
    this.isSending.set(true);
    try {
      return await buy(till);
    } finally {
      this.isSending.set(false);
    }
  }

  private readonly giftChange = new GiftChange(this);

  private async changeGifts(order: CorporateOrder): Promise<void> {
    const changed = await this.buy(this.giftChange);
    if (!changed) return;
    this.showStored(order, (changed.answer as CorporateOrderRecord | undefined) ?? (await this.calls.get(this.merchantId(), order.id)));
    order.otherGifts.set(undefined);
    this.messages.show('Order updated');
  }

  /** Whoever picks the gift up needs none. */
  private mayLackAddresses(order: CorporateOrder): Promise<boolean> | true {
    const [first, ...others] = order.getReceivers().filter(({ texts }) => !texts.street_address.trim());
    if (!first) return true;
    const name = first.texts.name || first.texts.email || 'One recipient';
    const who = others.length ? `${name} and ${others.length} more have` : `${name} has`;
    return this.questions.confirm(`${who} no address. Place the order all the same?`, { yes: 'Place Order', no: 'Back' });
  }

  private async finish({ id, answer }: PlacedOnce): Promise<void> {
    this.messages.show("Thank you for your order, we'll be in touch soon");
    const order = this.order();
    keepStored(this.note(), String(id));
    this.placedId.set(String(id));
    this.followsCart = false;
    this.cartStore.dropOrdered();
    const record = (answer as CorporateOrderRecord | undefined) ?? (await this.calls.get(this.merchantId(), id).catch(() => undefined));
    // The next page thanks once more.
    if (!record) return;
    noteThanks(id);
    if (sameId(order?.id, id)) this.showStored(order!, record);
  }

  /** What has been added here since stays. */
  private showStored(order: CorporateOrder, record: CorporateOrderRecord): void {
    const newcomers = order.getRecipients().filter(({ id }) => id === '');
    order.update(record);
    order.setRecipients([...new Set([...newcomers, ...order.getRecipients()])]);
  }

  /** A price may have changed at the server, and another tab the recipients, or it has placed the order. */
  readonly totals = {
    known: () => Promise.resolve(),
    renew: async () => {
      const order = this.order()!;
      this.showStored(order, await this.calls.get(this.merchantId(), order.id));
    },
  };

  readonly since = shownSince(() => String(this.order()?.id));

  /** The gifts of all recipients. */
  private soldLines(): ReportedProduct[] {
    const order = this.order()!;
    const count = order.getReceivers().length;
    return order
      .getSingleProductOrders()
      .map(({ product, quantity, price }) => soldLine({ ...product, quantity: Number(quantity) * count, option: { price } }));
  }

  /** The customer looks at the sum. */
  beginCheckout(): void {
    if (this.order()?.isDraft) reportCheckout(this.trail().kind, () => this.analytics.beginCheckout(this.soldLines()));
  }

  offer(): Offer | undefined {
    const order = this.order();
    if (!order?.isDraft) return undefined;
    const gifts = order.getSingleProductOrders();
    // The server lists newcomers elsewhere than the page.
    const recipients = order
      .getReceivers()
      .map(({ id, texts }) => ({ id: String(id), ...texts }))
      .toSorted((one, other) => one.id.localeCompare(other.id));
    return {
      content: String(order.id),
      total: cents(order.total),
      request: { gifts: giftsText(gifts), recipients },
      sale: { of: 'products', merchantId: this.merchantId(), lines: this.soldLines() },
    };
  }

  /** Another tab has placed it. */
  saysWhyNot(): boolean {
    return !this.order()?.isDraft;
  }

  trail(): OrderTrail {
    const lookup = { of: 'corporate order', merchantId: this.merchantId() } as const;
    return {
      kind: `corporate order of ${this.merchantId()}`,
      customerId: this.user.id(),
      lookup,
      latestOrder: id => lookUp(this.api, lookup, id),
    };
  }

  /** The server has it all, see `place()`. */
  send(_: object, api: ApiCalls): PromiseLike<unknown> {
    const order = this.order()!;
    this.cartStore.noteOrder({
      products: order.getSingleProductOrders().map(({ option, quantity }) => ({ product: { option_id: option?.option_id, quantity: Number(quantity) } })),
    });
    return corporateOrders(api).place(this.merchantId(), order.id);
  }

  getOrderId(answer: unknown): Id | undefined {
    return answer ? this.order()?.id : undefined;
  }

  tellFailure(reason: unknown): void {
    this.showFailure(reason, 'could not place order, please try again');
  }

  private failure: Toast | undefined;
  private buyerId: Id | undefined;

  /** Stays until the next try: nobody takes an order for placed that isn't. What has become of it is told in words of our own. */
  showFailure(reason: unknown, otherwise: string): void {
    const isOurs = typeof reason === 'string' || reason instanceof OrderChanged;
    // It is nothing for somebody else.
    if (!sameId(this.buyerId, this.user.id())) return;
    this.failure = this.messages.showError(isOurs ? reason : otherwise, { isSticky: true });
  }

  /** Nobody knows yet what has become of the order. */
  readonly isLooking = signal(false);
  /** The order on show is one that was on its way when the page was loaded. */
  readonly isFound = signal(false);

  /** An order may have been on its way when the page was left: the server only tells of the next draft. */
  private async finishEarlierOrder(): Promise<void> {
    this.buyerId = this.user.id();
    this.isBeingPlaced.set(true);
    this.isLooking.set(true);
    try {
      const placed = await findEarlierOrder(this.trail());
      if (placed) await this.finish(placed);
      this.isFound.set(this.order()?.isDraft === false);
    } catch (reason) {
      this.tellFailure(reason);
    } finally {
      this.isLooking.set(false);
      this.isBeingPlaced.set(false);
    }
  }
}

/** A cart tells of a change when the server has answered it. */
function hasUnansweredChanges(): boolean {
  const cart = orvaliaWidget().cartManager?.getCart();
  return cart !== undefined && hasChanges(cart.unsaved.all());
}
