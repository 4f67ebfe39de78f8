/** For the phone app's page, which owns its cart like a merchant's page. */
import { installCartManager } from './cart/install_cart_manager';

installCartManager();
