import { openableAddress } from '../../../common/openable_address';
import { ProductModel } from '../../../common/products/product_model';
import { type ProductRecord } from '../../../platform/records/product_records';
import { elementName } from '../../element_interfaces';
import { showSketch, type HandOver } from '../../sketches';
import { sketchCard } from '../item/sketch_card';
import { draw, themeOn } from '../../../common/ui/draw';

/** A card that stands by itself. */
export function showProduct(record: ProductRecord, host: HTMLElement): HandOver {
  const card = sketchCard(record);
  const theme = themeOn(host.parentElement ?? host);
  // A page that brings the record may also want to hear of the click, so that waits for the component.
  if (host.localName !== elementName('product')) return showSketch(host, draw('span', 'ov-sketch', [draw('div', theme, [card])]));
  const link = openableAddress(new ProductModel(record).url);
  if (link) card.firstElementChild!.setAttribute('href', link);
  return showSketch(host, draw('span', 'ov-sketch', [draw('ov-product', theme, [draw('span', 'ov-product-link', [card])])]));
}
