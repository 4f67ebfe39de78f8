/** Leads what markup opens and sends to where it may go. It works on a document that nobody sees, before the text is inserted. */
import { apiHosts } from '../../platform/client/api_host';
import { configurationGlobals } from '../../platform/configuration/global_config';
import { embedder } from '../../platform/runtime/embedder';
import { parseAddress } from '../../platform/runtime/parse_address';
import { openableAddress } from '../openable_address';
import { widgetHost } from './safe_resource_url_pipe';

/** What an element may do depends on where it leads. Elements are asked in their order, so forms before their fields. */
export function confineElement(element: Element): void {
  if (element.matches('a, area')) confineLink(element);
  if (element.matches('iframe')) confineFrame(element);
  if (element.matches('form')) confineForm(element);
  if (element.matches('button, input, select, textarea')) confineField(element);
}

/** The merchant's site: this page, or the one around this frame. The phone app stands on none. */
function shopOrigin(): string | undefined {
  if (configurationGlobals().ovGlobalConfig?.isMobileApp) return undefined;
  const { isAlone, origin } = embedder();
  return isAlone ? window.location.origin : (origin ?? undefined);
}

/**
 * A link opens a tab of its own, which knows nothing of this one. One to a place of this shop leads there, and takes the
 * whole window along: in a frame the shopper would find the shop's page in a panel of it.
 */
function confineLink(link: Element): void {
  const { href, target, rel } = wayTo(link.getAttribute('href') ?? '');
  for (const [name, value] of Object.entries({ href, target, rel })) {
    if (value) link.setAttribute(name, value);
    else link.removeAttribute(name);
  }
}

function wayTo(written: string): { href?: string; target?: string; rel?: string } {
  const [shop, { isAlone }] = [shopOrigin(), embedder()];
  // A lone "#…" is the address of a screen when the markup stands in a frame.
  if (/^(#|$)/.test(written)) return isAlone ? { href: written } : {};
  const href = openableAddress(parseAddress(written, isAlone && shop ? document.baseURI : shop)?.href);
  if (!href?.startsWith('http')) return { href };
  if (new URL(href).origin !== shop) return { href, target: '_blank', rel: 'noopener' };
  return isAlone ? { href: written } : { href, target: '_top' };
}

/** The address is on another site than the shop's and ours, and encrypted on its way there. */
function isElsewhere(written: string | null): boolean {
  const address = parseAddress(written ?? '', window.location.href);
  const name = (site: string | undefined) => parseAddress(site ?? '')?.hostname.replace(/^www\.|\.$/g, '');
  const own = [window.location.href, shopOrigin(), widgetHost(), ...Object.values(apiHosts())].map(name);
  return address?.protocol === 'https:' && !own.includes(name(address.href));
}

/** Frames show videos and maps, which may do everything but lead the shopper away. */
function confineFrame(frame: Element): void {
  if (!isElsewhere(frame.getAttribute('src'))) return frame.remove();
  // A link could open something in a frame that has a name.
  frame.removeAttribute('name');
  frame.setAttribute('sandbox', 'allow-scripts allow-same-origin allow-forms allow-popups allow-popups-to-escape-sandbox allow-presentation');
  frame.setAttribute('allow', 'encrypted-media; fullscreen; picture-in-picture');
  frame.setAttribute('loading', 'lazy');
}

/** A form stays when it sends elsewhere. */
function confineForm(form: Element): void {
  if (!isElsewhere(form.getAttribute('action'))) return form.replaceWith(...form.childNodes);
  form.setAttribute('target', '_blank');
  form.setAttribute('rel', 'noopener');
}

/** A field outside a form is there for the page's actions, which read it. */
function confineField(field: Element): void {
  // A browser fills it in by itself.
  if (field.getAttribute('type')?.toLowerCase() === 'password') return field.remove();
  if (field.closest('form')) return;
  // The page around may stand in a form of its own.
  field.removeAttribute('name');
  if (field.matches('button, [type=submit], [type=image], [type=reset]')) field.setAttribute('type', 'button');
}
