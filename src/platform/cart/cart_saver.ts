/**
 * Brings the changes of one cart to the server.
 *
 * 1. Each change is a save of its own and carries the whole content. One is under way at a time, so that an older
 *    content never arrives last.
 * 2. An answer replaces the lines; changes made since are made again on top of it.
 * 3. A save that got no answer is sent again, together with what waits by then, with pauses that grow until the next
 *    change.
 * 4. What the server refuses is taken back: its cart is read, and the shopper learns why. He also learns when it keeps fewer
 *    than he asked for.
 * 5. While the saved cart is unknown, because it could not be loaded, it is read before the next save: a content
 *    without its lines would delete them.
 */
import { API_ERROR, type ApiResponse } from '../client/api_response';
import { pauseAfter, wait } from '../client/pause';
import type { Maybe } from '../client/records';
import { sameId } from '../records/same_id';
import { serverCartOf, tellsSavedCart, type CartAction, type CartItem, type CartLine } from './cart_records';
import { findLine } from './line_map';
import type { CartChanges, UnsavedChanges } from './unsaved_changes';
import { withinPatience } from '../client/within_patience';
import type { Id } from '../records/product_records';

/** The cart as its saver sees it. */
export interface SavableCart {
  readonly merchantId: Maybe<Id>;
  /** Another object after each reset: answers that were asked for before it are of no use. */
  readonly unsaved: UnsavedChanges;
  getCartItems(): CartItem[];
  /** Always ends. */
  readSavedCart(merchantId: Id): Promise<unknown>;
  /** Takes the server's lines and makes the unsaved changes again. */
  takeSavedCart(response: unknown): void;
  readonly products: Record<string, CartLine>;
  onSaved?: () => void;
  onRefused?: (refusal: Refusal) => void;
}

/** Lines that the server has not taken as they were sent. */
export interface Refusal {
  /** Several when they were refused together. The newest comes last. */
  lines: readonly CartLine[];
  /** How many the server has kept, if it tells. */
  kept?: number;
  reason?: string;
}

interface Save {
  merchantId: Id;
  actions: CartAction[];
  /** Sent when the cart is no longer the same; otherwise its newest content is. */
  content: CartItem[];
  changes: UnsavedChanges;
  /** The newest change that this save is for. */
  newest: number;
  /** The content was put together without knowing the saved cart. */
  isBlind: boolean;
}

/** With nothing to save, the saved cart is asked for ever more seldom. */
const LONGEST_IDLE_PAUSE_MS = 300_000;
const FINISHING_PAUSE_MS = 50;
/** The most by which the clocks of two tabs differ. */
const CLOCK_SLACK_MS = 10;
/** How often a server may break down over the cart before it is saved all the same. */
const MOST_BREAKDOWNS = 6;

export class CartSaver {
  #waiting: Save[] = [];
  #isBusy = false;
  #isSavedCartUnknown = false;
  /** Told after the cart that lacks them. */
  #refusals: Refusal[] = [];
  #askers: ((refusals: readonly Refusal[]) => void)[] = [];
  /** See `takeSaved()`. */
  #saved: { merchantId: Id; lines: CartChanges['lines'] }[] = [];
  #failures = 0;
  #lastAnswerAt = 0;
  #timer: ReturnType<typeof setTimeout> | undefined;
  /** Moves when the page is left: what was under way then is not sent again. */
  #visit = 0;

  constructor(private readonly cart: SavableCart) {}

  get isSaving(): boolean {
    return this.#isBusy || this.#waiting.length > 0;
  }

  get isSavedCartUnknown(): boolean {
    return this.#isSavedCartUnknown;
  }

  save(actions: CartAction[]): void {
    const { merchantId, unsaved } = this.cart;
    if (merchantId == null) return;
    const content = this.cart.getCartItems();
    this.#waiting.push({ merchantId, actions, content, changes: unsaved, newest: unsaved.newest, isBlind: this.#isSavedCartUnknown });
    this.#failures = 0;
    void this.#work();
  }

  /** Ends when the server has answered what is on its way, or comes next, with what it has refused. Or when it can't be reached. */
  whenAnswered(): Promise<readonly Refusal[]> {
    return new Promise(resolve => this.#askers.push(resolve));
  }

  /** For changes that another request may have brought already: they go with what waits. */
  saveAgain(actions: CartAction[]): void {
    this.save(actions);
    this.#joinWaiting(this.cart.merchantId);
  }

  #joinWaiting(merchantId: Maybe<Id>): void {
    const saves = this.#waiting.filter(save => sameId(save.merchantId, merchantId));
    if (saves.length < 2) return;
    const joined = { ...saves.at(-1)!, actions: saves.flatMap(({ actions }) => actions) };
    this.#waiting = [...this.#waiting.filter(save => !saves.includes(save)), joined];
  }

  /** What the server has taken since this was asked last. */
  takeSaved(): CartChanges['lines'] {
    return this.#saved.splice(0).flatMap(({ merchantId, lines }) => (sameId(merchantId, this.cart.merchantId) ? lines : []));
  }

  /** Whether a save was on its way then, or is now, or will follow what is read of the saved cart. */
  wasSavingAt(time: number): boolean {
    return this.isSaving || this.#isSavedCartUnknown || this.#lastAnswerAt + CLOCK_SLACK_MS >= time;
  }

  /** The server may have lines that this cart lacks. They are read soon, and at the latest before the next save. */
  distrustSavedCart(pauseMs = pauseAfter(1)): void {
    this.#isSavedCartUnknown = true;
    for (const save of this.#waiting) if (this.#isCurrent(save)) save.isBlind = true;
    if (!this.#isBusy) this.#workLater(pauseMs);
  }

  trustSavedCart(): void {
    this.#isSavedCartUnknown = false;
  }

  /** What has failed before gets its next try at once, and no further one. */
  async finish(): Promise<void> {
    while (this.#isBusy) await new Promise(resolve => setTimeout(resolve, FINISHING_PAUSE_MS));
    if (this.#waiting.length > 0) await this.#work();
    this.#cancelLaterWork();
  }

  /** Forgets what the server has not got. */
  stop(): void {
    this.#visit++;
    this.#waiting = [];
    this.#saved = [];
    this.#cancelLaterWork();
  }

  readonly #workNow = () => void this.#work();

  #cancelLaterWork(): void {
    clearTimeout(this.#timer);
    window.removeEventListener('online', this.#workNow);
  }

  /** After the pause, or as soon as the device is back on a line: nobody can buy before. */
  #workLater(pauseMs: number): void {
    this.#cancelLaterWork();
    this.#timer = setTimeout(this.#workNow, pauseMs);
    window.addEventListener('online', this.#workNow);
  }

  async #work(): Promise<void> {
    if (this.#isBusy) return;
    this.#cancelLaterWork();
    this.#isBusy = true;
    let isDone = true;
    let hasSent = false;
    while (isDone && (this.#mustReadFirst || this.#waiting.length)) {
      const save = this.#mustReadFirst ? undefined : this.#waiting.shift();
      isDone = save ? await this.#send(save) : await this.#readSavedCart(this.cart.merchantId!);
      hasSent ||= save !== undefined;
    }
    this.#isBusy = false;
    const refusals = this.#refusals.splice(0);
    for (const refusal of refusals) this.cart.onRefused?.(refusal);
    if (isDone && hasSent) this.cart.onSaved?.();
    for (const tell of this.#askers.splice(0)) tell(refusals);
    this.#failures = isDone ? 0 : this.#failures + 1;
    if (!isDone) this.#workLater(pauseAfter(this.#failures, this.#waiting.length > 0 ? {} : { longestMs: LONGEST_IDLE_PAUSE_MS }));
  }

  get #mustReadFirst(): boolean {
    return this.#isSavedCartUnknown && this.cart.merchantId != null;
  }

  async #readSavedCart(merchantId: Id): Promise<boolean> {
    const { unsaved } = this.cart;
    const response = await this.cart.readSavedCart(merchantId).catch(() => null);
    if (unsaved !== this.cart.unsaved) return true;
    // The server may have broken off. One that never shows the cart must not keep it from being saved for good.
    if (response == null || (isBreakdown(response) && this.#failures < MOST_BREAKDOWNS)) {
      // What waits for it shows all the same, as after a lost save.
      if (this.#waiting.length > 0) this.#show(undefined);
      return false;
    }
    this.#isSavedCartUnknown = false;
    // A refused line must go also where the server tells that there is no cart.
    if (tellsSavedCart(response)) this.#show(serverCartOf(response) ? response : { data: { cart: { items: [] } } });
    const content = this.cart.getCartItems();
    for (const save of this.#waiting) if (this.#isCurrent(save)) Object.assign(save, { content, isBlind: false });
    return true;
  }

  /** Whether the cart is still the one that the save was made of: not emptied since, nor filled at another store. */
  #isCurrent({ changes, merchantId }: Save): boolean {
    return changes === this.cart.unsaved && sameId(merchantId, this.cart.merchantId);
  }

  /** False when the save has to be sent again. */
  async #send(save: Save): Promise<boolean> {
    if (save.isBlind && !this.#isCurrent(save)) return true;
    const visit = this.#visit;
    const content = this.#isCurrent(save) ? this.cart.getCartItems() : save.content;
    const update = () => withinPatience(window.Sarvik.cartSync.update(save.merchantId, save.actions, content));
    let response: unknown;
    try {
      response = await update();
      // The server may have broken off for a moment. What it says the second time is its answer.
      if (isBreakdown(response)) {
        response = undefined;
        await wait(pauseAfter(1, { firstMs: 2000 }));
        if (visit === this.#visit) response = await update();
      }
    } catch (error) {
      console.error('Failed updating the cart', error);
    }
    this.#lastAnswerAt = Date.now();
    // A refusal is an answer too.
    const isAnswered = response != null;
    if (!isAnswered && visit === this.#visit) {
      this.#waiting.unshift(save);
      this.#joinWaiting(save.merchantId);
    }
    const sent = isAnswered ? save.changes.confirm(save.newest) : [];
    this.#saved.push({ merchantId: save.merchantId, lines: sent });
    if (this.#isCurrent(save)) this.#takeAnswer(response, sent);
    return isAnswered;
  }

  #takeAnswer(response: unknown, sent: CartChanges['lines']): void {
    if (response != null && !tellsSavedCart(response)) {
      this.#isSavedCartUnknown = true;
      if (sent.length) this.#refusals.push({ lines: sent.map(([, line]) => line), reason: (response as ApiResponse).description });
      return;
    }
    this.#show(response);
    if (!serverCartOf(response)) return;
    for (const [key, line] of sent) {
      const keptLine = findLine(this.cart.products, key, line);
      const kept = keptLine?.quantity ?? 0;
      if (kept < line.quantity) this.#refusals.push({ lines: [line], kept, reason: keptLine && (keptLine.error_message || onlyKept(keptLine)) });
    }
  }

  /** Whatever the page makes of a new content, the next change has to be saved. */
  #show(response: unknown): void {
    try {
      this.cart.takeSavedCart(response);
    } catch (error) {
      console.error('Failed showing the saved cart', error);
    }
  }
}

const isBreakdown = (response: unknown) => (response as ApiResponse | null)?.result === API_ERROR.unknownError;

const onlyKept = ({ name, quantity }: CartLine) => `Sorry! Your cart can only have ${quantity} of ${name}.`;
