import { expect, it, vi } from 'vitest';
import { orvaliaWidget } from '../../platform/runtime/orvalia_widget';
import { makePanel, type SidePanelHost } from './side_panels';

it("makes a panel's widget when the shopper opens it, and earlier for a page that waits for it", () => {
  vi.useFakeTimers();
  const onEventsReady = vi.fn();
  const host = { provider: { widgetName: 'StoreFront' }, panels: {}, panelCallbacks: { events: onEventsReady } } as unknown as SidePanelHost;
  class Widget {
    constructor(_element: Element, _params: object, onReady: () => void) {
      setTimeout(onReady);
    }
  }
  const served: string[] = [];
  const make = (slot: 'events' | 'giftCards') => makePanel(host, slot, `orvalia-${slot}`, Widget as never, {}, () => served.push(slot));
  const [events, giftCards] = [make('events'), make('giftCards')];
  vi.runAllTimers();
  expect(served).toEqual(['events']);
  expect(onEventsReady).toHaveBeenCalledExactlyOnceWith(orvaliaWidget().events);

  for (const panel of [events, giftCards, giftCards]) panel.open();
  expect(served).toEqual(['events', 'giftCards']);
  vi.useRealTimers();
});
