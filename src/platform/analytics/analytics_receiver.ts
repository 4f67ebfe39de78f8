import { isMainWindow } from '../runtime/browser_checks';
import { serveRemote, type ActionEnvelope } from '../runtime/remote_calls';
import { onceInWindow } from '../window/window_store';
import type { AnalyticsManager } from './analytics_manager';
import type { AnalyticsActions } from './analytics_records';

type Reports = { [Name in keyof AnalyticsActions]: (params: AnalyticsActions[Name]) => void };

/**
 * Hands the reports of every window to the manager of this one, the top window.
 * The page asks for it as soon as it has a manager, and each deployer again, but only the first is heard: a second
 * receiver would report everything twice.
 */
export function serveAnalytics(manager: AnalyticsManager, facebookAppId?: string): void {
  const receiver = onceInWindow('analytics receiver', () => {
    const app: { facebookId?: string } = {};
    serveRemote('Analytics_dispatchAction', action => performReport(manager, action, app.facebookId), isMainWindow());
    return app;
  });
  receiver.facebookId ??= facebookAppId;
}

export function performReport(manager: AnalyticsManager, { action_name, action_params }: ActionEnvelope, facebookAppId?: string): void {
  const reports: Reports = {
    initFacebook: pixels => manager.addFacebookPixels(pixels, facebookAppId),
    setUserId: user => manager.setUserId(user),
    addToCart: product => manager.addToCart(product),
    removeFromCart: item => manager.removeFromCart(item),
    beginCheckout: items => manager.beginCheckout(items),
    purchase: purchase => manager.purchase(purchase),
    subscriptionSuccess: purchase => manager.subscriptionSuccess(purchase),
    trackView: view => manager.trackView(view),
    productPage: product => manager.productPage(product),
    openCart: lines => manager.openCart(lines),
    trackEvent: event => manager.trackEvent(event),
    trackTiming: timing => manager.trackTiming(timing),
    trackException: exception => manager.trackException(exception),
    trackRaw: raw => manager.trackRaw(raw),
  };
  if (Object.hasOwn(reports, action_name)) (reports[action_name as keyof Reports] as (params: unknown) => void)(action_params);
}
