import { askForShopAhead } from './deployers/ask_ahead';
import { installWidgetPlatform } from './install_widgets';
import { installAnalyticsDispatcher } from '../platform/analytics/analytics_dispatcher';
import { installCartManagerDispatcher } from '../platform/cart/cart_manager_dispatcher';
import { installCartStore } from '../platform/cart/cart_store';
import { installPaymentMethod } from '../platform/records/payment_method';
import { runEmbedScript } from '../platform/runtime/embed_script';
import { runOriginal } from '../platform/runtime/original_script';

runOriginal('orvalia-widget-bundle.min.js', () => {
  installAnalyticsDispatcher();
  installPaymentMethod();
  installCartManagerDispatcher();
  installCartStore();
  runEmbedScript();
  installWidgetPlatform();
  askForShopAhead();
});
