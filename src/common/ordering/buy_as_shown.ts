/**
 * The one way to spend a shopper's money, whatever is sold and wherever it is shown:
 *
 * 1. Without a total nothing is sold.
 * 2. The total is asked for again. When another one comes back, it is shown, and the shopper decides anew.
 * 3. The order is sent once, whatever happens to its answer: `order_placement.ts`.
 * 4. Whoever has to sign in again on the way begins anew, since the price may have changed meanwhile.
 *
 *     const placed = await buyAsShown({ totals: this.totals, session: this.session, order: () => ({ … }) });
 */
import { type Session } from '../customer/session';
import { placeOnce, type Placeable, type PlacedOnce } from './order_placement';

export interface Sale {
  /** `OrderTotals`, or what stands for it where no server works out a total. */
  readonly totals: { answer(): unknown; confirm(agreedTotal?: number): Promise<boolean> };
  readonly session: Pick<Session, 'isRenewedAfter'>;
  order(): Placeable;
  /** The total may bring news, such as a store that doesn't deliver any more. */
  isPossible?(): boolean;
  /** Some ways to pay have the shopper agree to the very total. Answers it, in cents. */
  askForConsent?(): Promise<number | undefined>;
}

/** The cart may hold old prices then. */
export const TOTAL_CHANGED = 'The total of your order has changed. Please look at it before you buy.';

/** Undefined when there is no total, or no order for it; the screen says why. Fails with a refusal, or a text for the shopper. */
export async function buyAsShown(sale: Sale, agreedTotal?: number): Promise<PlacedOnce | undefined> {
  const { totals, session, isPossible = () => true, askForConsent } = sale;
  const mayBuyFor = async (total?: number) => {
    const isAsShown = await totals.confirm(total);
    if (!isAsShown && totals.answer()) throw TOTAL_CHANGED;
    return isAsShown && isPossible();
  };
  if (!(await mayBuyFor(agreedTotal))) return undefined;
  const consented = await askForConsent?.();
  // The order may have changed behind the phone's sheet.
  if (consented !== undefined && !(await mayBuyFor(consented))) return undefined;
  try {
    return await placeOnce(sale.order());
  } catch (failure) {
    if (await session.isRenewedAfter(failure)) return buyAsShown(sale, agreedTotal);
    throw failure;
  }
}
