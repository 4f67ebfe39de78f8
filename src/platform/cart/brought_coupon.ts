/**
 * A coupon that a link or a tap has brought. Whoever sells the cart takes it: the cart's panel, or a checkout page of the site.
 * Neither need be there yet, so the merchant's page keeps it until then. Each gets it once: one that the shopper has removed
 * doesn't come back.
 */
import { tabNotes } from '../client/page_storage';

export type TillName = 'panel' | 'page';

const KEY = 'ov_coupon ';
const TILLS: readonly TillName[] = ['panel', 'page'];
const BROUGHT = 'OV_couponBrought';

export function keepCoupon(name: string): void {
  for (const till of TILLS) tabNotes.keep(KEY + till, name);
  window.dispatchEvent(new Event(BROUGHT));
}

/** The next customer finds nothing of the one before. */
export function forgetCoupon(): void {
  for (const till of TILLS) tabNotes.remove(KEY + till);
}

/** Hands over what has been brought so far and what comes later, until the function that is returned is called. */
export function takeCoupons(till: TillName, take: (name: string) => unknown): () => void {
  const handOver = async () => {
    const name = tabNotes.read(KEY + till);
    if (name === undefined) return;
    await take(name);
    if (tabNotes.read(KEY + till) === name) tabNotes.remove(KEY + till);
  };
  const hear = () => void handOver();
  window.addEventListener(BROUGHT, hear);
  hear();
  return () => window.removeEventListener(BROUGHT, hear);
}
