import { beforeEach, describe, expect, it } from 'vitest';
import { addUrlToHistory } from './url_params_management';
import {
  addQueryStringParam,
  getQueryStringParam,
  getUrlParams,
  getUrlParamsArray,
  hasQueryStringParam,
  isDebugMode,
  removeQueryStringParam,
  setSearchParams,
} from './url_utilities';

beforeEach(() => history.replaceState(null, '', '/shop'));

describe('reading parameters', () => {
  it.each([
    ['a', '?a=1&a=2', '1'],
    ['id', '?product-id=5', undefined],
    ['a', '?a=x=y!&b', 'x=y!'],
    ['a', 'https://shop.example/?a=%20b#&show-map', '%20b'],
    ['a', '#!&a=', ''],
    ['a', '?b', undefined],
  ])('finds %s in %s', (key, text, value) => {
    expect(getQueryStringParam(key, text)).toBe(value);
  });

  it('gives every value in order, or the last one', () => {
    const address = 'https://shop.example/?a=1&b=x=y&a=2&flag#top';
    expect(getUrlParamsArray(address)).toEqual({ a: ['1', '2'], b: ['x'], 'flag#top': [null] });
    expect(getUrlParams(address)).toEqual({ a: '2', b: 'x', 'flag#top': null });
  });

  it('gives a fresh record each time, also for keys that every object has', () => {
    const address = '?constructor=1&__proto__=2';
    const first = getUrlParams(address);
    expect(Object.entries(first)).toEqual([
      ['constructor', '1'],
      ['__proto__', '2'],
    ]);
    first['constructor'] = 'changed';
    expect(getUrlParams(address)['constructor']).toBe('1');
  });

  it('gives records that pages can ask in the old way', () => {
    expect([getUrlParams('?a=1'), getUrlParamsArray('?a=1')].map(params => params.hasOwnProperty('a'))).toEqual([true, true]);
  });

  it('reads the hash when there is no text', () => {
    location.hash = '#a=1&b=2';
    expect(getUrlParamsArray('')).toEqual({ '#a': ['1'], b: ['2'] });
    expect(getQueryStringParam('a')).toBe('1');
  });

  it.each([
    ['#&show-map', true],
    ['#show-map=1', true],
    ['#show-map#x', false],
    ['#show-map-large', false],
  ])('tells whether %s has the flag', (hash, isPresent) => {
    location.hash = hash;
    expect(hasQueryStringParam('show-map')).toBe(isPresent);
  });
});

describe('writing the hash', () => {
  it.each([
    ['', 'flag', undefined, '#&flag'],
    ['#&a=1&b=2', 'a', '$&', '#a=$&&b=2'],
    ['#x&&a=1?b', 'a', '', '#x&a=?b'],
    ['#&show-map=1', 'show', undefined, '#&show-map=1&show'],
  ])('adds to "%s"', (before, key, value, after) => {
    location.hash = before;
    addQueryStringParam(key, value);
    expect(location.hash).toBe(after);
  });

  it.each([
    ['#&flag', 'flag', '#!'],
    ['#a=1&b=2', 'a', '#&b=2'],
    ['#&b=2?c', 'b', '#?c'],
    ['#&show-map=1', 'show', '#&show-map=1'],
  ])('removes from "%s"', (before, key, after) => {
    location.hash = before;
    removeQueryStringParam(key);
    expect(location.hash).toBe(after);
  });
});

describe('writing the query', () => {
  it('replaces query and fragment by a history entry and keeps switches bare', () => {
    location.hash = '#old';
    setSearchParams('orvalia-debug=&a=1', '#/widget');
    expect(location.href).toBe('https://shop.example/shop?orvalia-debug&a=1');
    expect(history.state).toBe('#/widget');
    setSearchParams('', null);
    expect(location.href).toBe('https://shop.example/shop');
  });

  it('stays on the page whose links lead to another site', () => {
    document.head.innerHTML = '<base href="https://www.shop.example/">';
    setSearchParams('a=1', null);
    expect(location.href).toBe('https://shop.example/shop?a=1');
    setSearchParams('', null);
    document.head.innerHTML = '';
  });

  it('adds the entry of a club', () => {
    addUrlToHistory('WineClub', 7, 'club_id', 3);
    expect(location.search).toBe('?club-id=3');
    expect(history.state).toEqual({ ov_club_id: 3, ov_merchant_id: 7 });
    addUrlToHistory('Event', 7, 'event_id_x', 4);
    expect(location.search).toBe('?club-id=3&event-id_x=4');
    history.replaceState(null, '', '/events#!?filter_params=x#y');
    addUrlToHistory('Event', 7, 'event_id', 5);
    expect(location.href).toBe('https://shop.example/events?event-id=5#!?filter_params=x#y');
  });
});

it('sees the debug switch in capitals', () => {
  expect(isDebugMode('/?ORVALIA-DEBUG')).toBe(true);
  expect(isDebugMode('/?debug')).toBe(false);
});
