import { confineElement } from '../../../common/markup/confine_markup';
import { openableAddress } from '../../../common/openable_address';
import { ELEMENT_INTERFACES, elementName, type ElementInterface, type ElementKey } from '../../element_interfaces';

/** What markup may set on plain elements. None of these runs or inserts anything. */
const PLAIN_PROPERTIES = ['alt', 'checked', 'className', 'dir', 'disabled', 'hidden', 'lang', 'placeholder', 'textContent', 'title', 'value'];
const ADDRESSES = ['href', 'src'];

const inputsOf = new Map(
  Object.entries<ElementInterface>(ELEMENT_INTERFACES).map(([key, { inputs = [] }]) => [elementName(key as ElementKey).toLowerCase(), inputs]),
);

/** Sets the inputs of our own elements and harmless properties of all others; leaves everything else. */
export function setElementProperty(element: Element, name: string, value: unknown): void {
  const inputs = inputsOf.get(element.localName);
  // The text of a style sheet would style the page.
  const isPlain = PLAIN_PROPERTIES.includes(name) && !(name === 'textContent' && element.localName === 'style');
  const address = ADDRESSES.includes(name) ? openableAddress(value) : undefined;
  if (inputs ? inputs.includes(name) : isPlain) Reflect.set(element, name, value);
  else if (!inputs && address) {
    element.setAttribute(name, address);
    confineElement(element);
  } else console.warn(`Markup may not set "${name}" of <${element.localName}>.`);
}
