import createDOMPurify, { type Config } from 'dompurify';
import { OWN_GLOBALS } from '../../platform/runtime/own_globals';
import { embedder } from '../../platform/runtime/embedder';
import { confineElement } from './confine_markup';
import { confineStyles, followNames, inOwnBox } from './confine_styles';
import { PAGE, TEXT } from './markup_lists';

/** A text is only to be read. A page that a merchant designs has its place to itself, and more in it. */
export type MarkupKind = 'text' | 'page';

/** Instances of our own: the page may use the library too, with rules of its own. */
const sanitizers = { text: createDOMPurify(window), page: createDOMPurify(window) };
const LISTS: Record<MarkupKind, Config> = { text: TEXT, page: PAGE };

/** A browser offers an element by its id as a global, and our code finds its own elements so. Services come with these globals. */
const TAKEN_IDS = [...OWN_GLOBALS, 'gtag', 'fbq', '_fbq', 'dataLayer', 'google', 'turnstile', 'braintree', 'Stripe', 'AdyenCheckout', 'ApplePaySession'];
const isTaken = (id: string) => TAKEN_IDS.includes(id) || /^(orvalia|ov)[-_]/i.test(id);

// The names in a text all get the same beginning; those of a page stay, because its actions read fields by them.
sanitizers.page.addHook('uponSanitizeAttribute', ({ localName }, attribute) => {
  const { attrName, attrValue } = attribute;
  if (attrName !== 'id' && attrName !== 'name') return;
  if (isTaken(attrValue)) attribute.keepAttr = false;
  // The document itself offers only these by their names. What a field is called, its form has to send.
  else if (!/^(a|img|form|iframe)$/.test(localName)) attribute.forceKeepAttr = true;
});

/** The same badge stands on half the cards of a shelf. */
const known = new Map<string, string>();
const MOST_KNOWN = 200;

/**
 * Makes markup that a merchant or the platform wrote safe to insert. It keeps what the list of its kind names, and that
 * reaches no further than the markup itself. Neither kind asks a shopper for anything in our name, or sends anything to the
 * shop's site, the API or the widget host.
 */
export function sanitizeMarkup(markup: string | null | undefined, kind: MarkupKind = 'text'): string {
  if (!markup) return '';
  // What the page around has told may be drawn in this window.
  const listed = embedder().isStranger ? 'text' : kind;
  const key = `${listed} ${markup}`;
  let safe = known.get(key);
  if (safe === undefined) {
    if (known.size >= MOST_KNOWN) known.clear();
    // A style element that stands first counts as part of the page's head and would be lost.
    const body = sanitizers[listed].sanitize(markup, { ...LISTS[listed], FORCE_BODY: true, RETURN_DOM: true }) as HTMLElement;
    const isPage = listed === 'page';
    if (!isPage) followNames(body);
    body.querySelectorAll('*').forEach(confineElement);
    confineStyles(body, isPage);
    safe = inOwnBox(body);
    known.set(key, safe);
  }
  return safe;
}
