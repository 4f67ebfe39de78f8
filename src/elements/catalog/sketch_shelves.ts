import { isOnDark, sketchCard } from '../product/element/sketch_product';
import { draw } from '../product/element/draw';
import { showSketch, type HandOver } from '../sketches';
import { type ContainerNode, type ContainerRecord } from './containers/container_records';
import { NodeStyleCalculator, tileGap } from './containers/node_style_calculator';
import { PRODUCTS_BETWEEN_BANNERS, type SearchResults } from './search/result_page';

/** They fill a phone. */
const MOST_CARDS = 8;
const MOST_ROWS = 3;

/** The first products of a shop page, up to the first banner. */
export function showSearchResults({ products, promo_banners }: SearchResults, host: HTMLElement): HandOver | undefined {
  const count = promo_banners?.length ? PRODUCTS_BETWEEN_BANNERS : MOST_CARDS;
  const cards = (products ?? []).slice(0, count).map(product => sketchCard(product, host));
  if (!cards.length) return undefined;
  return show(host, [
    draw('ov-search-bread-crumbs', '', [draw('nav', 'ov-crumbs', [draw('a', 'ov-crumb', ['Shop'], { href: '/' })])]),
    draw('div', 'ov-results', [draw('div', 'ov-results-grid', cards)]),
  ]);
}

/** The first rows of a page that the merchant has designed. */
export function showContainer(container: ContainerRecord, host: HTMLElement): HandOver | undefined {
  const content = sketchContainer(container, host);
  return content && show(host, [content]);
}

function show(host: HTMLElement, content: Element[]): HandOver {
  return showSketch(host, draw('div', 'ov-sketch', [draw('ov-shelves', isOnDark(host.parentElement ?? host) ? 'ov-theme ov-on-dark' : 'ov-theme', content)]));
}

export function sketchContainer(container: ContainerRecord, host: HTMLElement): HTMLElement | undefined {
  const { type, params, nodes, containers } = container;
  const title = draw('ov-container-header', '', [
    params?.show_container_title && draw('div', 'ov-container-header', [draw('h2', 'ov-container-title', [params.title])]),
  ]);
  const tiles = () => (nodes ?? []).map(node => sketchNode(node, container, host));
  switch (type) {
    case 'vertical_list': {
      const rows = (containers ?? []).slice(0, MOST_ROWS).map(row => draw('div', 'ov-vertical-child', [sketchContainer(row, host)]));
      return draw('ov-vertical-list', '', [title, ...tiles(), ...rows]);
    }
    case 'tiles':
      return draw('ov-tiles', '', [title, draw('div', 'ov-tiles', tiles(), { style: `gap: ${tileGap(window.innerWidth, container)}px` })]);
    case 'horizontal_list':
      return draw('ov-horizontal-list', '', [title, draw('div', 'ov-row', [draw('div', 'ov-row-area', [draw('div', 'ov-row-content', tiles())])])]);
    case 'slider':
      return draw('ov-slider', '', [
        title,
        nodes?.[0]?.type === 'image' && sketchSlide(nodes[0], host),
        (nodes?.length ?? 0) > 1 && draw('div', 'ov-slider-dots', [draw('span', 'ov-slider-dot')]),
      ]);
    default:
      return undefined;
  }
}

function sketchNode(node: ContainerNode, container: ContainerRecord, host: HTMLElement): HTMLElement {
  const style = new NodeStyleCalculator({ windowWidth: window.innerWidth, mainContainerWidth: host.clientWidth, node, container }).calculateNodeStyle();
  const { params } = node;
  const tile = draw('div', 'ov-node', [
    node.type === 'product' && params?.product && draw('ov-product-node', '', [sketchCard(params.product, host)]),
    node.type === 'image' && sketchPicture(node, params?.show_title ? params.title : ''),
  ]);
  for (const [name, value] of Object.entries(style)) if (value) tile.style.setProperty(name, value);
  return tile;
}

const isWide = () => window.innerWidth > 800;

/** Words and prices are drawn before it loads. */
const sketchPicture = ({ params }: ContainerNode, title?: string | null) =>
  draw('ov-image-node', '', [
    draw('span', 'ov-tile ov-image-tile', [
      draw('img', 'ov-tile-picture ov-has-loaded', [], {
        loading: 'lazy',
        src: (isWide() && params?.desktop_image_url) || params?.image_url || '',
        alt: params?.title ?? '',
      }),
      title && draw('span', 'ov-image-title', [title]),
    ]),
  ]);

function sketchSlide(node: ContainerNode, host: HTMLElement): HTMLElement {
  const { dimensions_hash, desktop_dimensions_hash } = node.params ?? {};
  const { width, height } = (isWide() && desktop_dimensions_hash) || dimensions_hash || { width: 16, height: 9 };
  return draw('div', 'ov-slider-frame', [draw('div', 'ov-slide', [sketchPicture(node)])], { style: `height: ${(host.clientWidth * height) / width}px` });
}
