import { computed, effect, inject, untracked } from '@angular/core';
import { CART_STORE } from '../../common/cart_store';
import { Session } from '../../common/customer/session';
import { SignedInUser } from '../../common/customer/signed_in_user';
import { PHONE } from '../bridge/phone';

/**
 * The phone keeps the session that counts now: of whoever signs in, in another's place too, and of who had to sign in again. By it
 * alone the server also knows the cart of a shopper who hasn't signed in.
 */
export function keepSession(): void {
  const { session: kept } = inject(PHONE);
  if (!kept) return;
  const [user, session, cart] = [inject(SignedInUser), inject(Session), inject(CART_STORE)];
  const report = (reason: unknown) => console.error('The phone does not keep the session:', reason);
  const save = () => void kept.save().catch(report);

  let isSomebody = false;
  effect(() => {
    const wasSomebody = isSomebody;
    isSomebody = user.id() !== undefined;
    if (isSomebody) save();
    else if (wasSomebody) kept.forget().catch(report);
  });

  const hasSavedCart = computed(() => !cart.isCartEmpty() && !cart.isChanging());
  effect(() => {
    if (hasSavedCart()) untracked(save);
  });

  const { showSignIn } = session;
  session.showSignIn = async isBack => {
    void isBack.then(save);
    await showSignIn?.(isBack);
  };
}
