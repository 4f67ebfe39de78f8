import { effect, inject, Injector, type Signal } from '@angular/core';
import { SignedInUser } from '../../common/customer/signed_in_user';
import { type Id } from '../../platform/records/product_records';

/**
 * Whoever is signed in reads what has become of an order that was on its way when he closed the app, loaded the page anew or
 * signed out. `store` is the one that sells to him, known once he can read.
 */
export function thankForEarlierOrders(store: Signal<Id | undefined>): void {
  const [injector, user] = [inject(Injector), inject(SignedInUser)];
  effect(() => {
    const merchantId = store();
    if (merchantId == null || user.id() === undefined) return;
    import('./thanks').then(
      file => void injector.get(file.Thanks).giveForEarlierOrders(),
      (reason: unknown) => console.error('An earlier order could not be looked for:', reason),
    );
  });
}
