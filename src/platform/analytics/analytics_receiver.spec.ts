import { expect, it, vi } from 'vitest';
import { analytics } from '../runtime/facades';
import { orvaliaWidget } from '../runtime/orvalia_widget';
import { AnalyticsManager } from './analytics_manager';
import { serveAnalytics } from './analytics_receiver';

it('hands each report of the page to the manager once, also with two deployers, and answers the page', async () => {
  document.body.innerHTML = '<iframe></iframe>';
  orvaliaWidget().iframes = [{ window: document.querySelector('iframe')!.contentWindow!, origin: 'https://widgets.example' }];
  vi.spyOn(window, 'postMessage').mockImplementation(function (this: Window, data: unknown) {
    if (this === window) window.dispatchEvent(new MessageEvent('message', { data, source: window, origin: window.origin }));
  });
  const manager = new AnalyticsManager();
  const trackEvent = vi.spyOn(manager, 'trackEvent');
  const addFacebookPixels = vi.spyOn(manager, 'addFacebookPixels');
  serveAnalytics(manager, 'app');
  serveAnalytics(manager, 'app');

  await analytics.makeCall('trackEvent', { action: 'search' });
  expect(trackEvent).toHaveBeenCalledExactlyOnceWith({ action: 'search' });
  await analytics.makeCall('initFacebook', ['F-1']);
  expect(addFacebookPixels).toHaveBeenLastCalledWith(['F-1'], 'app');
  await expect(analytics.makeCall('constructor')).resolves.toBeUndefined();
});
