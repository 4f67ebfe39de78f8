import { mdiMagnify } from '@mdi/js';
import { type GlobalConfig } from '../../web_platform/configuration/global_config';
import { type HandOver } from '../../web_platform/runtime/first_content';
import { hasLightText } from '../common/ui/theme/has_light_text';
import { type ContainerRecord } from '../widget_elements/catalog/containers/container_records';
import { sketchContainer } from '../widget_elements/catalog/sketch_shelves';
import { draw, drawIcon } from '../widget_elements/product/element/draw';
import { showSketch } from '../widget_elements/sketches';

export const successor = 'ov-shop-containers-page ov-node';

/** The first rows of a shop, below the places of its menu and its search. */
export function show(view: HTMLElement, container: ContainerRecord, { showTopMenu, showSearchBox }: GlobalConfig): HandOver | undefined {
  const shelves = draw('ov-shelves', '', [], { style: 'display: block' });
  const sketch = draw('div', 'ov-sketch', [
    draw('ov-store-front-page', hasLightText(document.body) ? 'ov-theme ov-on-dark' : 'ov-theme', [
      showTopMenu && draw('ov-categories-browser', ''),
      draw('ov-store-front-header', '', [
        showSearchBox &&
          draw('ov-store-front-search', 'ov-head-search', [
            draw('div', 'ov-search-line', [
              draw('span', 'ov-search-glass', [drawIcon(mdiMagnify, 'display: block; width: 1.5em; fill: currentcolor')]),
              draw('span', 'ov-search-text'),
            ]),
          ]),
        draw('div', 'ov-head-way', [draw('h1', 'ov-head-title', ['Shop']), draw('button', 'ov-head-all', ['Explore All'], { type: 'button' })]),
      ]),
      shelves,
    ]),
  ]);
  // Rows are drawn for the width of their place.
  document.getElementById('ov-loader')?.toggleAttribute('hidden', true);
  view.hidden = false;
  view.append(sketch);
  shelves.append(sketchContainer(container, shelves) ?? '');
  return showSketch(view, sketch);
}
