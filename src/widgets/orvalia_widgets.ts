/** What `orvalia-widget-bundle` has beyond `orvalia-widget`, for pages that load that one already. */
import { WIDGETS_ARE_THERE } from '../platform/runtime/platform_ready';
import { installWidgetPlatform } from './install_widgets';

installWidgetPlatform();
// The merchant's hook may have failed for want of them.
window.dispatchEvent(new Event(WIDGETS_ARE_THERE));
