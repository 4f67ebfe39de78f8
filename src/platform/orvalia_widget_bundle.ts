import { askForShopAhead } from '../widgets/deployers/ask_ahead';
import { installWidgetPlatform } from '../widgets/install_widgets';
import { installAnalyticsDispatcher } from './analytics/analytics_dispatcher';
import { installCartManagerDispatcher } from './cart/cart_manager_dispatcher';
import { installCartStore } from './cart/cart_store';
import { installPaymentMethod } from './records/payment_method';
import { runEmbedScript } from './runtime/embed_script';

installAnalyticsDispatcher();
installPaymentMethod();
installCartManagerDispatcher();
installCartStore();
runEmbedScript();
installWidgetPlatform();
askForShopAhead();
