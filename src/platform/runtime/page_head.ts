import { isMainWindow } from './browser_checks';
import { appendToDocumentHead } from './page_elements';

declare global {
  interface Window {
    /** The merchant's name as it ends every page title. */
    orvaliaWebsiteName?: string;
  }
}

type LoadHandler = () => void;

export function setPageTitle(title: string): void {
  const site = window.orvaliaWebsiteName;
  if (isMainWindow() && title) document.title = site ? `${title} | ${site}` : title;
}

export function resetPageTitle(defaultTitle: string): void {
  const title = window.orvaliaWebsiteName || defaultTitle;
  if (isMainWindow() && title) document.title = title;
}

export function setPageDescription(text: string): void {
  if (!isMainWindow()) return;
  const present = document.querySelector<HTMLMetaElement>('meta[name="description"]');
  if (present) present.content = text;
  else addMetaTag(document, { name: 'name', value: 'description', content: text });
}

/** Until the function that is returned is called: then the merchant's own words are back. */
export function describePage(text: string): () => void {
  const find = () => document.querySelector<HTMLMetaElement>('meta[name="description"]');
  const own = find()?.content;
  setPageDescription(text);
  return () => (own === undefined ? find()?.remove() : setPageDescription(own));
}

/** Adds `<meta name="value" content="…">`; the attribute's name is the tag's `name`. */
export function addMetaTag(target: Document, { name, value, content }: { name: string; value: string; content: string }, onLoad?: LoadHandler): void {
  const meta = target.createElement('meta');
  meta.setAttribute(name, value);
  meta.content = content;
  appendToDocumentHead(target, meta, onLoad);
}

/** An Open Graph tag. */
export function addGraphMetadata(target: Document, { property, content }: { property: string; content: string }, onLoad?: LoadHandler): void {
  addMetaTag(target, { name: 'property', value: property, content }, onLoad);
}

export function addJsonMetadata(target: Document, data: unknown, onLoad?: LoadHandler): void {
  const metadata = { type: 'application/ld+json', id: 'orvalia-widget-plugin-metadata', text: JSON.stringify(data) };
  appendToDocumentHead(target, Object.assign(target.createElement('script'), metadata), onLoad);
}

export function removeCanonicalTags(): void {
  for (const link of document.querySelectorAll('link[rel="canonical"]')) link.remove();
}
