import { expect, it, vi } from 'vitest';
import { serveRemote, type ActionEnvelope } from '../runtime/remote_calls';
import { AnalyticsManager } from './analytics_manager';
import { serveAnalytics } from './analytics_receiver';

vi.mock('../runtime/remote_calls', () => ({ serveRemote: vi.fn() }));

it('hands each report to the manager once, also with two deployers on the page', () => {
  const manager = new AnalyticsManager();
  const trackEvent = vi.spyOn(manager, 'trackEvent');
  const addFacebookPixels = vi.spyOn(manager, 'addFacebookPixels');
  serveAnalytics(manager, 'app');
  serveAnalytics(manager, 'app');

  const receivers = vi.mocked(serveRemote).mock.calls.map(([, receive]) => receive as (action: ActionEnvelope) => void);
  const send = (action_name: string, action_params: unknown) => receivers.forEach(receive => receive({ action_name, action_params }));
  send('trackEvent', { action: 'search' });
  expect(trackEvent).toHaveBeenCalledExactlyOnceWith({ action: 'search' });

  send('initFacebook', ['F-1']);
  expect(addFacebookPixels).toHaveBeenLastCalledWith(['F-1'], 'app');
  expect(() => send('constructor', {})).not.toThrow();
});
