import { addressWithoutSecrets } from '../client/secrets';
import { analytics } from './facades';
import { serveRemote } from './remote_calls';

/** Posts the statistics of all windows, and tells the merchant's analytics of some. */
export function serveStatistics(): void {
  const { Sarvik } = window;
  const { widgetStat } = Sarvik;

  serveRemote('sendPingStat', ({ user_agent, url_origin, metadata }) => {
    analytics.trackLocation(addressWithoutSecrets(Sarvik._sanitizeUrl(url_origin)));
    return widgetStat.ping(user_agent, url_origin, metadata);
  });
  serveRemote('sendBuyStat', ({ click_time, button_location, window_size }) => {
    analytics.trackEvent('WidgetBuyStat', 'click', `${button_location.x}x${button_location.y}`);
    return widgetStat.buy(click_time, button_location, window_size);
  });
  serveRemote('sendLocationStat', ({ lat, lng }) => {
    analytics.trackEvent('WidgetLocationStat', 'latlng', `${lat},${lng}`);
    return widgetStat.location(lat, lng);
  });
  serveRemote('sendEvent', ({ widget_name, event_name, event_params }) => widgetStat.event(widget_name, event_name, event_params));
}
