import { TestBed } from '@angular/core/testing';
import { expect, it, vi } from 'vitest';
import { ElementsConfigManager } from '../../platform/configuration/elements_config_manager';
import { SarvikApiService } from '../../common/api/sarvik_api_service';
import { CustomerManager } from '../../common/customer/customer_manager';
import { ClubContainerComponent } from './page/club_container';
import { WineClubsComponent } from './page/wine_clubs';
import { PriceWrapperComponent } from './pieces/price_wrapper';
import { WineClubModel, type WineClubRecord } from '../../platform/records/wine_club_model';

const CLUB: WineClubRecord = {
  id: 1,
  name: 'Explorer',
  description: '<p>Two<script>window.hacked = 1</script> bottles</p>',
  display_amount: '45',
  cycle_friendly_name: 'monthly',
};

it('hands the page the club that is opened or joined', async () => {
  TestBed.configureTestingModule({
    providers: [
      { provide: SarvikApiService, useValue: { getJSON: async () => [CLUB] } },
      { provide: ElementsConfigManager, useValue: { mainMerchantId: 100 } },
      { provide: CustomerManager, useValue: { customer: {} } },
    ],
  });
  const fixture = TestBed.createComponent(WineClubsComponent);
  const [clubSelectedCallback, subscribeToClubCallback] = [vi.fn(), vi.fn()];
  for (const [name, value] of Object.entries({ clubSelectedCallback, subscribeToClubCallback, merchant: { wine_club: { name: 'Our clubs' } } }))
    fixture.componentRef.setInput(name, value);
  await fixture.whenStable();
  const page = fixture.nativeElement as HTMLElement;
  expect(page.querySelector('ov-club-facts')!.textContent).toContain('$45 /month');

  page.querySelector<HTMLElement>('[data-hook=club-subscribe-button]')!.click();
  expect(subscribeToClubCallback).toHaveBeenCalledExactlyOnceWith(new WineClubModel(CLUB).getCheckoutObject());
  expect(clubSelectedCallback).not.toHaveBeenCalled();
  page.querySelector<HTMLElement>('[data-hook=club-name] button')!.click();
  expect(clubSelectedCallback).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ id: 1 }));
});

it.each([
  [false, 'club-subscribe-button', ['subscribe']],
  [true, 'club-subscribed-button', ['details']],
])('offers a member (%s) what is left to do', (subscribed, hook, events) => {
  const fixture = TestBed.createComponent(ClubContainerComponent);
  fixture.componentRef.setInput('club', { ...CLUB, subscribed });
  const heard: string[] = [];
  fixture.componentInstance.subscribeClub.subscribe(() => heard.push('subscribe'));
  fixture.componentInstance.showDetails.subscribe(() => heard.push('details'));
  fixture.detectChanges();
  const page = fixture.nativeElement as HTMLElement;
  page.querySelector<HTMLElement>(`[data-hook=${hook}]`)!.click();
  page.querySelector<HTMLElement>('.ov-plan-link')?.click();
  expect(heard).toEqual(events);
  expect([page.querySelector('script'), page.textContent.includes('Two bottles')]).toEqual([null, true]);
});

it.each([
  [45, '$45.00'],
  ['29.99', '$29.99'],
  [12.5, '$12.50'],
])('writes the price %s as %s', (price, text) => {
  const fixture = TestBed.createComponent(PriceWrapperComponent);
  fixture.componentRef.setInput('price', price);
  fixture.detectChanges();
  expect((fixture.nativeElement as HTMLElement).textContent.trim()).toBe(text);
});
