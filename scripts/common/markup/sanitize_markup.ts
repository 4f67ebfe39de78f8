import createDOMPurify, { type Config } from 'dompurify';
import { keepNamesInside, keepStylesInside, OWN_BOX } from './confine_markup';

/** An instance of our own: the page may use the library too, with rules of its own. */
const purifier = createDOMPurify(window);

const ALLOWED: Config = {
  USE_PROFILES: { html: true, svg: true, svgFilters: true },
  ADD_ATTR: ['target'],
  // What a shopper types belongs to the page and to us.
  FORBID_TAGS: ['form', 'input', 'button', 'select', 'textarea', 'dialog'],
  // Else an element's name could stand in for a global of the page, or one of ours.
  SANITIZE_NAMED_PROPS: true,
  // A style element that stands first counts as part of the page's head and would be lost.
  FORCE_BODY: true,
  CUSTOM_ELEMENT_HANDLING: {
    tagNameCheck: /^ov-elements\.[\w.-]+$/,
    attributeNameCheck: /^(?!on)[a-z][\w-]*$/,
    allowCustomizedBuiltInElements: false,
  },
};

/** A piece stands among things of ours and of the page; a page of the merchant has its place to itself, and buttons. */
export type MarkupKind = 'piece' | 'page';

const ALLOWED_IN_PAGES: Config = { ...ALLOWED, FORBID_TAGS: ALLOWED.FORBID_TAGS!.filter(tag => tag !== 'button'), FORBID_ATTR: ['form', 'formaction'] };

/** The same badge stands on half the cards of a shelf. */
const known = new Map<string, string>();
const MOST_KNOWN = 200;

/**
 * Makes markup that a merchant or the platform wrote safe to insert. Formatting, styles, pictures, `data-` marks
 * and our own elements stay, and reach no further than the markup itself; scripts, event handlers, script addresses,
 * frames and forms go.
 */
export function sanitizeMarkup(markup: string | null | undefined, kind: MarkupKind = 'piece'): string {
  if (!markup) return '';
  const key = `${kind} ${markup}`;
  let safe = known.get(key);
  if (safe === undefined) {
    if (known.size >= MOST_KNOWN) known.clear();
    const allowed = kind === 'page' ? ALLOWED_IN_PAGES : ALLOWED;
    safe = confine(purifier.sanitize(markup, { ...allowed, RETURN_DOM: true }) as HTMLElement, kind);
    known.set(key, safe);
  }
  return safe;
}

function confine(body: HTMLElement, kind: MarkupKind): string {
  keepNamesInside(body);
  keepStylesInside(body);
  if (kind === 'page') {
    // The page around it may stand in a form of its own.
    for (const button of body.querySelectorAll('button')) button.type = 'button';
    return `<div style="contain: layout">${body.innerHTML}</div>`;
  }
  const canReachOut = body.querySelector('style, [style], [class], [width], [height]');
  return canReachOut ? `<div style="${OWN_BOX}">${body.innerHTML}</div>` : body.innerHTML;
}
