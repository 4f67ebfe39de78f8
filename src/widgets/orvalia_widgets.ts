/** What `orvalia-widget-bundle` has beyond `orvalia-widget`, for pages that load that one already. */
import { installWidgetPlatform } from './install_widgets';

installWidgetPlatform();
