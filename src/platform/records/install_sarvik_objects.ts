import { installCart } from '../cart/install_cart';
import { installCustomer } from './customer';
import { installPaymentMethod } from './payment_method';
import { installSearch } from './search';

/** Publishes all data objects. */
export function installSarvikObjects(): void {
  installCart();
  installCustomer();
  installSearch();
  installPaymentMethod();
}
