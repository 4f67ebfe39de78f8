/**
 * Keeps the cart the same in all tabs of a merchant's site. Every save carries the whole cart, so a tab that did not
 * know of another's bottle would delete it.
 *
 * 1. A tab that loads the cart asks the others for what they have not saved yet.
 * 2. A tab tells each change as it makes it. The others show it at once. Who had a save under way, which lacks the
 *    change and may arrive last, saves again with it.
 * 3. A tab tells when the server has all it sent. Once everybody is done, the others read the server's cart, for its
 *    prices and messages.
 *
 * Where two tabs change one line, the later change holds.
 */
import type { Identifier } from '../client/records';
import { sameId } from '../records/same_id';
import type { Cart } from './cart';
import { serverCartOf } from './cart_records';
import { hasChanges, type CartChanges } from './unsaved_changes';

type Message = { tab: string } & (
  | { kind: 'loading' }
  | { kind: 'changed'; merchantId: Identifier; changes: CartChanges; time: number }
  | { kind: 'saving' | 'saved'; merchantId: Identifier }
);

/** What `BroadcastChannel` offers. */
export interface TabChannel {
  postMessage(message: unknown): void;
  onmessage: ((event: MessageEvent) => void) | null;
}

/** Several changes in a row are read once. */
const READING_PAUSE_MS = 400;

export class OtherTabs {
  readonly #tab = crypto.randomUUID();
  /** When each line last changed, in any tab. */
  readonly #times = new Map<string, number>();
  #clearedAt = 0;
  #newestTime = 0;
  #toldAt = 0;
  readonly #savingTabs = new Set<string>();
  #timer: ReturnType<typeof setTimeout> | undefined;
  /** What was read while somebody changed the cart is out of date. */
  #news = 0;

  /** The owner gives its current cart once that has been loaded. */
  constructor(
    private readonly channel: TabChannel,
    private readonly whenLoaded: (use: (cart: Cart) => void) => void,
  ) {
    channel.onmessage = ({ data }: MessageEvent<Message>) => this.whenLoaded(cart => this.#receive(data, cart));
  }

  askForChanges(): void {
    this.#post({ kind: 'loading', tab: this.#tab });
  }

  tellChanges(cart: Cart): void {
    const changes = cart.unsaved.takeUntold();
    if (cart.merchantId == null || !hasChanges(changes)) return;
    // Later than anything heard so far, and never the same in two tabs.
    this.#toldAt = this.#newestTime = Math.max(Date.now(), this.#newestTime) + Math.random();
    this.#noteTimes(changes, this.#toldAt);
    this.#post({ kind: 'changed', tab: this.#tab, merchantId: cart.merchantId, changes, time: this.#toldAt });
  }

  tellSaved({ merchantId }: Cart): void {
    if (merchantId != null) this.#post({ kind: 'saved', tab: this.#tab, merchantId });
  }

  #post(message: Message): void {
    this.#news++;
    this.channel.postMessage(message);
  }

  #receive(message: Message, cart: Cart): void {
    const { merchantId } = cart;
    if (message.kind === 'loading') {
      const changes = cart.unsaved.own();
      if (merchantId != null && hasChanges(changes)) this.#post({ kind: 'changed', tab: this.#tab, merchantId, changes, time: this.#toldAt });
      return;
    }
    if (!sameId(message.merchantId, merchantId)) return;
    this.#news++;
    if (message.kind === 'saved') this.#savingTabs.delete(message.tab);
    else this.#savingTabs.add(message.tab);
    if (message.kind === 'changed') this.#takeChanges(message, cart);
    this.#readLater();
  }

  #takeChanges({ changes, time }: Message & { kind: 'changed' }, cart: Cart): void {
    this.#newestTime = Math.max(this.#newestTime, time);
    const lines = [...(changes.isCleared ? removalOfAll(cart) : []), ...changes.lines];
    const newer = lines.filter(([key]) => Math.max(this.#times.get(key) ?? 0, this.#clearedAt) < time);
    this.#noteTimes({ ...changes, lines: newer }, time);
    if (newer.length === 0) return;
    const mustSave = cart.takeForeignChanges({ isCleared: false, lines: newer }, time);
    if (mustSave) this.#post({ kind: 'saving', tab: this.#tab, merchantId: cart.merchantId! });
  }

  #noteTimes({ isCleared, lines }: CartChanges, time: number): void {
    if (isCleared) this.#clearedAt = time;
    for (const [key] of lines) this.#times.set(key, time);
  }

  #readLater(): void {
    clearTimeout(this.#timer);
    this.#timer = setTimeout(() => this.whenLoaded(cart => void this.#read(cart)), READING_PAUSE_MS);
  }

  async #read(cart: Cart): Promise<void> {
    // Whoever is still saving tells when it is done, and the answer to a save of this tab has all there is to read.
    if (this.#savingTabs.size > 0 || cart.isSaving || cart.merchantId == null) return;
    const { unsaved } = cart;
    const news = this.#news;
    const response = await cart.readSavedCart(cart.merchantId).catch(() => undefined);
    if (news === this.#news && unsaved === cart.unsaved && !cart.isSaving && serverCartOf(response)) cart.takeSavedCart(response);
  }
}

function removalOfAll(cart: Cart): CartChanges['lines'] {
  return Object.entries(cart.getProducts()).map(([key, line]) => [key, { ...line, quantity: 0 }]);
}
