import { hasLightText } from './theme/has_light_text';

type Content = Element | string | false | null | undefined | 0;

/** Makes a plain element for a sketch. */
export function draw(tag: string, className: string, content: Content[] = [], attributes: Record<string, string> = {}): HTMLElement {
  const element = document.createElement(tag);
  for (const [name, value] of Object.entries({ class: className, ...attributes })) if (value) element.setAttribute(name, value);
  element.append(...content.filter(part => !!part).map(part => part as Element | string));
  return element;
}

export function drawIcon(path: string, style = ''): Element {
  const icon = document.createElementNS('http://www.w3.org/2000/svg', 'svg');
  const line = document.createElementNS('http://www.w3.org/2000/svg', 'path');
  line.setAttribute('d', path);
  icon.append(line);
  icon.setAttribute('viewBox', '0 0 24 24');
  if (style) icon.setAttribute('style', style);
  return icon;
}

const knownGrounds = new WeakMap<Element, boolean>();

/** The classes of a component in the merchant's colours. Its ground is looked at once for a whole shelf: after each sketch the browser would compute every style once more. */
export function themeOn(ground: Element): string {
  const isDark = knownGrounds.get(ground) ?? hasLightText(ground);
  knownGrounds.set(ground, isDark);
  return isDark ? 'ov-theme ov-on-dark' : 'ov-theme';
}
