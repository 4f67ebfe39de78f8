/** What `orvalia-widget-bundle` has beyond `orvalia-widget`, for pages that load that one already. */
import { installWidgetPlatform } from '../widgets/install_widgets';

installWidgetPlatform();
