import { TestBed } from '@angular/core/testing';
import { expect, it, vi } from 'vitest';
import { PAGE_STATES } from '../../common/window_page';
import { StoreFrontNavigation } from './store_front_navigation';
import { STORE_FRONT_STATES } from './store_front_states';

it("shows the merchant's words above a list for as long as the shopper looks at that list", async () => {
  window.location.hash = '/widget/101/containers';
  TestBed.configureTestingModule({ providers: [StoreFrontNavigation, { provide: PAGE_STATES, useValue: STORE_FRONT_STATES }] });
  const navigation = TestBed.inject(StoreFrontNavigation);
  const query = { views: ['wine'] };

  navigation.toSearch(query, '', [{ title: '100% Cellar', query }], 'From our own cellar.');
  await vi.waitFor(() => expect(navigation.query()).toEqual(query));
  expect(navigation.sectionText()).toBe('From our own cellar.');
  navigation.showAs('list');
  await vi.waitFor(() => expect(navigation.style()).toBe('list'));
  expect(navigation.sectionText()).toBe('From our own cellar.');
  navigation.toAllProducts();
  await vi.waitFor(() => expect(navigation.query()).toEqual({}));
  expect(navigation.sectionText()).toBeUndefined();
});
