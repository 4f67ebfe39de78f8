import { draw, themeOn } from '../../common/ui/draw';
import { sketchCard } from '../product/item/sketch_card';
import { showSketch, type HandOver } from '../sketches';
import { type ContainerRecord } from './containers/container_records';
import { sketchContainer } from './containers/sketch_container';
import { PRODUCTS_BETWEEN_BANNERS, type SearchResults } from './search/result_page';

/** Cards that fill a phone. */
const MOST_CARDS = 8;

/** The first products of a shop page, up to the first banner. */
export function showSearchResults({ products, promo_banners }: SearchResults, host: HTMLElement): HandOver | undefined {
  const count = promo_banners?.length ? PRODUCTS_BETWEEN_BANNERS : MOST_CARDS;
  const cards = (products ?? []).slice(0, count).map(sketchCard);
  if (!cards.length) return undefined;
  const shelf = draw('ov-search-results', '', [
    draw('ov-search-bread-crumbs', '', [draw('div', 'ov-crumbs', [draw('a', 'ov-crumb', ['Shop'], { href: '/' })])]),
    draw('div', 'ov-results', [draw('ov-product-search-results', '', [draw('div', 'ov-results-grid', cards)])]),
  ]);
  return show(host, shelf);
}

/** The first rows of a page that the merchant has designed. */
export function showContainer(container: ContainerRecord, host: HTMLElement): HandOver | undefined {
  const content = sketchContainer(container, host);
  return content && show(host, draw('ov-container', '', [content]));
}

const show = (host: HTMLElement, shelves: HTMLElement) =>
  showSketch(host, draw('div', 'ov-sketch', [draw('div', themeOn(host.parentElement ?? host), [shelves])]));
