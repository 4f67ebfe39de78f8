import { ELEMENT_INTERFACES } from '../scripts/widget_elements/element_interfaces.ts';

/** The table imports components, which only the Angular build can read; the address keeps it out of this tool's types. */
const table = new URL('../scripts/widget_elements/elements.ts', import.meta.url).href;
const { ELEMENTS } = (await import(table)) as { ELEMENTS: Record<string, unknown> };

/** The keys of custom elements that have a name but no component yet. */
export function missingElements(): string[] {
  return Object.keys(ELEMENT_INTERFACES).filter(key => !(key in ELEMENTS));
}
