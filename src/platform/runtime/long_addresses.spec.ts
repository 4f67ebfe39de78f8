import { expect, it } from 'vitest';
import { removeInternalSwitches } from '../client/host_switches';
import { addressWithoutSecrets } from '../client/secrets';
import { SearchUrlTranslator } from './search_address';
import { translate } from './url_translation';
import { getQueryStringParam, getUrlParams } from './url_utilities';

const SHOP = 'https://shop.example/shop';
const READERS: Record<string, (address: string) => unknown> = {
  'one parameter': address => getQueryStringParam('StoreFrontLocationHash', address),
  'all parameters': getUrlParams,
  'the address for a report': address => addressWithoutSecrets(removeInternalSwitches(address)),
  'the search': address => new SearchUrlTranslator(address).translate(),
  'the shop’s first screen': address => translate('7', address),
};

/** Anybody can write a link. One that takes longer than this freezes the shop, on a phone for ten times as long. */
const MOST_MS = 2000;
/** The processor's time, not the clock's: a busy machine is no fault of the code. */
const spentMs = () => process.cpuUsage().user / 1000;

it.each(Object.entries(READERS))('no link keeps a page busy that reads %s', (_, read) => {
  const pieces = ['&', '?', '#', '!', '/', '=', '%', '+', '/password', '&password', '&brand=a', '&category=a', '&a=1'];
  const slow = pieces.filter(piece => {
    const address = `${SHOP}?a#${piece.repeat(60_000)}?${piece.repeat(10_000)}`;
    const start = spentMs();
    for (const given of [address, address.replace('?a#', '?')]) read(given);
    return spentMs() - start > MOST_MS;
  });
  expect(slow).toEqual([]);
});
