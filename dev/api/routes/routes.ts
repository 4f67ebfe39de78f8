import { type Routes } from '../call.ts';
import { accountRoutes } from './account.ts';
import { businessUserRoutes } from './business_users.ts';
import { cartRoutes } from './cart.ts';
import { clubAndEventRoutes } from './clubs_and_events.ts';
import { configurationRoutes } from './configuration.ts';
import { containerRoutes } from './containers.ts';
import { corporateOrderRoutes } from './corporate_orders.ts';
import { invoiceRoutes } from './invoices.ts';
import { listAndFormRoutes } from './lists_and_forms.ts';
import { merchantRoutes } from './merchants.ts';
import { orderRoutes } from './orders.ts';
import { paymentRoutes } from './payments.ts';
import { productPageRoutes } from './product_pages.ts';
import { productRoutes } from './products.ts';
import { signInRoutes } from './sign_in.ts';
import { storeFinderRoutes } from './store_finders.ts';

export const ROUTES: Routes = {
  ...configurationRoutes,
  ...merchantRoutes,
  ...storeFinderRoutes,
  ...containerRoutes,
  ...productRoutes,
  ...productPageRoutes,
  ...cartRoutes,
  ...orderRoutes,
  ...signInRoutes,
  ...accountRoutes,
  ...paymentRoutes,
  ...businessUserRoutes,
  ...clubAndEventRoutes,
  ...corporateOrderRoutes,
  ...invoiceRoutes,
  ...listAndFormRoutes,
};
