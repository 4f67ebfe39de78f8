import { CART_ERROR } from '../platform/cart/cart_manager_calls';
import { orvaliaWidget } from '../platform/runtime/orvalia_widget';
import { onceInWindow } from '../platform/window/window_store';
import { takeOtherStore } from '../common/stores/other_store';
import { loadModuleApplication } from '../modules/load_module_application';

/**
 * A framed page may offer a bottle of another store than the cart's. The question stands on the merchant's page, which
 * may show nothing yet that needs a component: then the dialog's script comes for it.
 */
export function askAboutOtherStores(): void {
  onceInWindow('question about other stores', () => {
    window.addEventListener(CART_ERROR, ({ detail }) => {
      if (takeOtherStore(detail)) void loadModuleApplication(orvaliaWidget().hostName).then(application => application.askToSwitch(detail));
    });
    return true;
  });
}
