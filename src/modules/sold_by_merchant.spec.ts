import { TestBed } from '@angular/core/testing';
import { expect, it, vi } from 'vitest';
import { SarvikApiService } from '../common/api/sarvik_api_service';
import { BaseWidgetController } from '../common/widget/base_widget_controller';
import { PageStates } from '../common/widget/page_states';
import { provideAnswers, showComponent } from '../elements/product/show_component.testing';
import { EventsWidgetController } from './events/events_widget_controller';
import { WineClubWidgetController } from './wine_club/wine_club_widget_controller';

const club = { id: 12, name: 'The Explorer', display_amount: 45 };
const event = { id: 3, title: 'Tasting', image: '' };

it.each([
  ['club', WineClubWidgetController, { name: 'widget.club', params: { merchant_id: '101', club_id: '12' } }, 'subscribeClub', { club, merchantId: 101 }],
  ['event', EventsWidgetController, { name: 'widget.event', params: { event_id: '3' } }, 'goToCheckout', { event }],
])("a merchant's own checkout is handed the whole %s", async (kind, component, state, wish, request) => {
  provideAnswers({ 'wine_clubs/': [club], 'events/3': { event }, 'merchants/101.json': { merchant: { id: 101 } } });
  const makeCall = vi.fn(async () => undefined);
  const widget = {
    registerCall: vi.fn(),
    baseWidgetInitialized: () => true,
    notifyReady: vi.fn(),
    makeCall,
    getWidgetParam: (name: string) => (name === 'merchant_id' ? 101 : undefined),
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: BaseWidgetController, useValue: widget },
      { provide: PageStates, useValue: { current: () => state } },
    ],
  });
  TestBed.inject(SarvikApiService).askEarly = vi.fn();
  const { fixture } = await showComponent<unknown>(component);
  const shown = await vi.waitUntil(() => fixture.debugElement.query(({ listeners }) => listeners.some(({ name }) => name === wish)));
  shown.triggerEventHandler(wish, { club, event }[kind]);
  expect(makeCall).toHaveBeenCalledWith('goToCheckout', request);
});
