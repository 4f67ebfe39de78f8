import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, it, vi } from 'vitest';
import { ElementsConfigManager } from '../../platform/configuration/elements_config_manager';
import { ProductModel } from '../products/product_model';
import { ACTIONS_SERVICE } from '../services/page_services';
import { FrameHost } from './frame_host';
import { Host, type Destination } from './host';
import { WayToDirective } from './way_to';

it.each<[Destination, string]>([
  [{ to: 'checkout' }, '/checkout'],
  [{ to: 'checkout', eventId: 7 }, '/checkout/?event-id=7'],
  [{ to: 'checkout', invoiceId: 'NG-1' }, '/profile?invoice-id=NG-1'],
  [{ to: 'placed-order', orderId: 'a&b' }, '/order-confirmation?order-id=a%26b'],
  [{ to: 'order', orderId: 5 }, '/profile?section=order_history_item&item_id=5'],
  [{ to: 'search', request: { text: 'red wine' } }, '/shop?ov-query=red+wine'],
  [{ to: 'list', name: 'favorites' }, '/shop?list_name=favorites'],
])('finds %j on a merchant’s site', (destination, address) => {
  TestBed.configureTestingModule({ providers: [{ provide: ElementsConfigManager, useValue: {} }] });
  expect(TestBed.inject(Host).href(destination)).toBe(location.origin + address);
});

it('has an invoice paid on the page for the checkout, where the site says that it has one', () => {
  const mark = Object.assign(document.createElement('meta'), { content: 'true' });
  mark.setAttribute('property', 'OrvaliaHosting-Sites');
  document.head.append(mark);
  TestBed.configureTestingModule({ providers: [{ provide: ElementsConfigManager, useValue: {} }] });
  expect(TestBed.inject(Host).href({ to: 'checkout', invoiceId: 'NG-1' })).toBe(`${location.origin}/checkout/?invoice-id=NG-1`);
  mark.remove();
});

@Component({ imports: [WayToDirective], template: `<a [ovWayTo]="{ to: 'login' }">Log in</a><a tabindex="-1" [ovWayTo]="{ to: 'product', product }">Wine</a>` })
class Links {
  product = new ProductModel({ id: 5 });
}

it('in a frame a link works from the keyboard too, and asks the page or its widget to lead on', async () => {
  const performAction = vi.fn();
  const logIn = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      { provide: Host, useExisting: FrameHost },
      { provide: ACTIONS_SERVICE, useValue: { performAction } },
    ],
  });
  TestBed.inject(FrameHost).lead({ login: logIn });
  const fixture = TestBed.createComponent(Links);
  await fixture.whenStable();
  const [login, wine] = (fixture.nativeElement as HTMLElement).querySelectorAll('a');
  expect([login!.tabIndex, wine!.tabIndex, login!.getAttribute('role')]).toEqual([0, -1, 'link']);
  login!.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
  expect(logIn).toHaveBeenCalledOnce();
  wine!.click();
  expect(performAction).toHaveBeenCalledWith('openProduct', expect.objectContaining({ id: 5 }));
});
