/** What `orvalia-widget-bundle` has beyond `orvalia-widget`, for pages that load that one already. */
import { runOriginal } from '../platform/runtime/original_script';
import { installWidgetPlatform } from './install_widgets';

runOriginal('orvalia-widgets.min.js', installWidgetPlatform);
