import { sameId } from '../../../web_platform/records/same_id';
import { type Id } from '../../../web_platform/records/product_records';

/** An order that was sent and not answered. */
export interface OrderAttempt {
  readonly customerId: Id | undefined;
  /** What was ordered, as `Placeable.content` says it. */
  readonly content: string;
  /** The customer's newest order before this one. */
  readonly lastOrderId?: Id | undefined;
  /** Nobody could tell which order that was, so this one can't be told from it. */
  readonly isUntraceable?: boolean;
  readonly time: number;
}

const KEY = 'ov_orderAttempt';
/** By then whoever orders the same again means it. */
const REMEMBERED_FOR_MS = 10 * 60_000;

/** In this tab's storage, so that a reload while the order is on its way doesn't lead to a second one. */
export const orderAttempt = {
  remember(attempt: OrderAttempt): void {
    withStorage(storage => storage.setItem(KEY, JSON.stringify(attempt)));
  },
  forget(): void {
    withStorage(storage => storage.removeItem(KEY));
  },
  recall(customerId: Id | undefined): OrderAttempt | undefined {
    const attempt = withStorage(storage => JSON.parse(storage.getItem(KEY) ?? 'null') as OrderAttempt | null);
    const isOurs = attempt && sameId(attempt.customerId, customerId) && Date.now() - attempt.time < REMEMBERED_FOR_MS;
    return isOurs ? attempt : undefined;
  },
};

function withStorage<Result>(act: (storage: Storage) => Result): Result | undefined {
  try {
    return act(window.sessionStorage);
  } catch {
    return undefined; // The page may not be allowed to keep anything.
  }
}
