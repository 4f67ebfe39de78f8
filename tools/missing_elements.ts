import { ELEMENT_INTERFACES } from '../scripts/widget_elements/element_interfaces.ts';
import { ELEMENTS } from './element_table.ts';

/** The keys of custom elements that have a name but no component yet. */
export function missingElements(): string[] {
  return Object.keys(ELEMENT_INTERFACES).filter(key => !(key in ELEMENTS));
}
