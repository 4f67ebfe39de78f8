/** Keeps what markup names and draws inside the markup. It works on a document that nobody sees, before the text is inserted. */

/** The sanitiser puts this in front of every id and name. */
const NAME_PREFIX = 'user-content-';

/**
 * Whatever is positioned or enlarged in this box stays in it; a shadow or a ribbon may stand out a little.
 * Elements are placed against it, not against the page.
 */
export const OWN_BOX = 'contain: layout; clip-path: inset(-16px)';

/** Lets references follow the ids that have got a prefix: gradients of pictures, rules of style elements, links within the text. */
export function keepNamesInside(body: HTMLElement): void {
  const ids = new Set(Array.from(body.querySelectorAll('[id]'), ({ id }) => id));
  if (!ids.size) return;
  const follow = (text: string, reference: RegExp) =>
    text.replace(reference, (found, start: string, id: string) => (ids.has(NAME_PREFIX + id) ? start + NAME_PREFIX + id : found));

  for (const element of body.querySelectorAll('*')) {
    if (element.localName === 'style') element.textContent = follow(element.textContent, /(#)([\w-]+)/g);
    for (const attribute of element.attributes) {
      if (attribute.value.includes('#')) attribute.value = follow(attribute.value, /(^#|url\(["']?#)([\w-]+)/g);
    }
  }
}

/** Makes the rules of style elements count only beside them. */
export function keepStylesInside(body: HTMLElement): void {
  for (const style of body.querySelectorAll('style')) {
    const sheet = new CSSStyleSheet();
    sheet.replaceSync(style.textContent);
    const rules = localRules(sheet).join('\n');
    // Written out, an escaped "<" is a plain one again and could end the element.
    style.textContent = rules && `@scope {\n${rules.replace(/<(?=[/!\w])/g, '\\3c ')}\n}`;
  }
  // Taken out of the text's flow, these would leave an empty box behind and be cut off with it.
  for (const { style } of body.querySelectorAll<HTMLElement>(':scope > [style]')) {
    if (/absolute|fixed/.test(style.position)) style.position = 'relative';
  }
}

/** Rules for elements, also under conditions. Fonts, animations and layers have names that count for the whole page. */
function localRules({ cssRules }: { cssRules: CSSRuleList }): string[] {
  return Array.from(cssRules).flatMap(rule => {
    if (rule instanceof CSSStyleRule) return rule.cssText;
    if (rule instanceof CSSMediaRule || rule instanceof CSSSupportsRule) {
      const kind = rule instanceof CSSMediaRule ? '@media' : '@supports';
      return `${kind} ${rule.conditionText} {\n${localRules(rule).join('\n')}\n}`;
    }
    return [];
  });
}
