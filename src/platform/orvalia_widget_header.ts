/** The first script of every page of the widget host; the inline store front also brings it to the merchant's page. */
import { installAnalyticsDispatcher } from './analytics/analytics_dispatcher';
import { installCartManagerDispatcher } from './cart/cart_manager_dispatcher';
import { installCartStore } from './cart/cart_store';
import { installSarvik } from './client/sarvik';
import { installSarvikObjects } from './records/install_sarvik_objects';
import { installGuestRuntime } from './runtime/install_runtime';
import { orvaliaWidget } from './runtime/orvalia_widget';
import { joinInnerClient } from './runtime/parameter_sync';
import { guardSignIn } from './runtime/sign_in_guard';

const isNewClient = !window.Sarvik?._doJSON;

installGuestRuntime();
guardSignIn(installSarvik());
installAnalyticsDispatcher();
installSarvikObjects();
installCartManagerDispatcher();
installCartStore();

const { initParams } = orvaliaWidget();
if (isNewClient && initParams) void joinInnerClient(initParams);
