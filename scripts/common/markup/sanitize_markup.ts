import createDOMPurify, { type Config } from 'dompurify';

/** An instance of our own: the page may use the library too, with rules of its own. */
const purifier = createDOMPurify(window);

const ALLOWED: Config = {
  USE_PROFILES: { html: true, svg: true, svgFilters: true },
  ADD_ATTR: ['target'],
  // A style element that stands first counts as part of the page's head and would be lost.
  FORCE_BODY: true,
  CUSTOM_ELEMENT_HANDLING: {
    tagNameCheck: /^ov-elements\.[\w.-]+$/,
    attributeNameCheck: /^(?!on)[a-z][\w-]*$/,
    allowCustomizedBuiltInElements: false,
  },
};

/** The same badge stands on half the cards of a shelf. */
const known = new Map<string, string>();
const MOST_KNOWN = 200;

/**
 * Makes markup that a merchant or the platform wrote safe to insert. Formatting, styles, pictures, `data-` marks
 * and our own elements stay; scripts, event handlers, script addresses and frames go.
 */
export function sanitizeMarkup(markup: string | null | undefined): string {
  if (!markup) return '';
  let safe = known.get(markup);
  if (safe === undefined) {
    if (known.size >= MOST_KNOWN) known.clear();
    safe = purifier.sanitize(markup, ALLOWED);
    known.set(markup, safe);
  }
  return safe;
}
