import createDOMPurify, { type Config } from 'dompurify';
import { OWN_GLOBALS } from '../../platform/runtime/own_globals';
import { embedder } from '../../platform/runtime/embedder';
import { askForNothing, keepFormsSecure, keepFramesInside, keepStylesInside, OWN_BOX } from './confine_markup';

/** An instance of our own: the page may use the library too, with rules of its own. */
const purifier = createDOMPurify(window);

/** A browser offers an element by its id as a global, and our code finds its own elements so. Services come with these globals. */
const TAKEN_IDS = [...OWN_GLOBALS, 'gtag', 'fbq', '_fbq', 'dataLayer', 'google', 'turnstile', 'braintree', 'Stripe', 'AdyenCheckout', 'ApplePaySession'];
const isTaken = (id: string) => TAKEN_IDS.includes(id) || /^(orvalia|ov)[-_]/i.test(id);

purifier.addHook('uponSanitizeAttribute', ({ localName }, attribute) => {
  const { attrName, attrValue } = attribute;
  if (attrName !== 'id' && attrName !== 'name') return;
  if (isTaken(attrValue)) attribute.keepAttr = false;
  // Only these are offered by the document itself. What a field is called, its form has to send.
  else if (!/^(a|img|form|iframe|object|embed)$/.test(localName)) attribute.forceKeepAttr = true;
});

const ALLOWED: Config = {
  USE_PROFILES: { html: true, svg: true, svgFilters: true },
  ADD_TAGS: ['iframe'],
  ADD_ATTR: ['target', 'allowfullscreen', 'frameborder'],
  FORBID_TAGS: ['dialog'],
  FORBID_ATTR: ['form', 'formaction'],
  // A style element that stands first counts as part of the page's head and would be lost.
  FORCE_BODY: true,
  CUSTOM_ELEMENT_HANDLING: {
    // These open windows over the page.
    tagNameCheck: /^ov-elements\.(?!common-modal|popup-manager)[\w.-]+$/,
    attributeNameCheck: /^(?!on)[a-z][\w-]*$/,
    allowCustomizedBuiltInElements: false,
  },
};

/** A piece stands among things of ours and of the page; a page of the merchant has its place to itself, and buttons. */
export type MarkupKind = 'piece' | 'page';

/** The same badge stands on half the cards of a shelf. */
const known = new Map<string, string>();
const MOST_KNOWN = 200;

/**
 * Makes markup that a merchant or the platform wrote safe to insert. Formatting, styles, pictures, `data-` marks,
 * our own elements, frames and forms that are served over https stay, and reach no further than the markup itself;
 * scripts, event handlers and script addresses go.
 */
export function sanitizeMarkup(markup: string | null | undefined, kind: MarkupKind = 'piece'): string {
  if (!markup) return '';
  const key = `${kind} ${markup}`;
  let safe = known.get(key);
  if (safe === undefined) {
    if (known.size >= MOST_KNOWN) known.clear();
    safe = confine(purifier.sanitize(markup, { ...ALLOWED, RETURN_DOM: true }) as HTMLElement, kind);
    known.set(key, safe);
  }
  return safe;
}

function confine(body: HTMLElement, kind: MarkupKind): string {
  if (embedder().isStranger) askForNothing(body);
  keepFramesInside(body);
  keepFormsSecure(body, kind === 'page');
  keepStylesInside(body);
  if (kind === 'page') return `<div style="contain: layout">${body.innerHTML}</div>`;
  const canReachOut = body.querySelector('style, [style], [class], [width], [height]');
  return canReachOut ? `<div style="${OWN_BOX}">${body.innerHTML}</div>` : body.innerHTML;
}
