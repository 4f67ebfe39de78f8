import { error_log } from './log';
import { pageNonce } from './page_nonce';
import { MOST_TRIES, pauseForFile } from './persistently';
import { buildURL } from './url_utilities';

type LoadHandler = (() => void) | null;

/** A detached element that the merchant's style sheets leave alone. */
export function createElement<Tag extends keyof HTMLElementTagNameMap>(tag: Tag, id: string, fillsParent = false): HTMLElementTagNameMap[Tag] {
  const element = Object.assign(document.createElement(tag), { id, className: 'orvalia-reset-all' });
  if (fillsParent) element.style.cssText = 'position:absolute;top:0;left:0;width:100%;height:100%;display:inherit';
  return element;
}

export function appendToDocumentHead(target: Document, element: HTMLElement, onLoad?: LoadHandler): void {
  if (onLoad) element.onload = onLoad;
  target.head.append(element);
}

export function appendHead(element: HTMLElement, onLoad?: LoadHandler): void {
  appendToDocumentHead(document, element, onLoad);
}

export function replaceParent(element: Element, parent: Element): void {
  parent.append(element);
}

export function removeElementFromDOM(element: Element): void {
  element.remove();
}

export function addClass<Target extends Element>(element: Target, name: string): Target {
  element.classList.add(name);
  return element;
}

export function removeClass<Target extends Element>(element: Target, name: string): Target {
  element.classList.remove(name);
  return element;
}

export function hasClass(element: Element, name: string): boolean {
  return element.classList.contains(name);
}

export function toggleClass(element: Element, name: string): void {
  element.classList.toggle(name);
}

export function dispatchCustomEvent(name: string, detail?: unknown, target: Window = window): void {
  target.dispatchEvent(new CustomEvent(name, { detail }));
}

export const ADDED_SCRIPT = 'orvalia-widget-plugin-script';
const SCRIPT = { id: ADDED_SCRIPT, type: 'text/javascript' };

const onWidgetHost = (address: string) => (address.startsWith('http') ? address : buildURL(address));

/** Runs a script of the widget host, or of any "http…" address. On a bad line it asks again. */
export function addScript(address: string, onLoad?: LoadHandler, onFailure?: (error: Error) => void, tries = 1): void {
  const script = Object.assign(document.createElement('script'), SCRIPT, { nonce: pageNonce(), src: onWidgetHost(address) });
  script.onerror = () => {
    const error = new Error(`Could not load ${script.src}`);
    error_log(error.message);
    if (tries === MOST_TRIES) return onFailure?.(error);
    script.remove();
    setTimeout(() => addScript(address, onLoad, onFailure, tries + 1), pauseForFile(tries));
  };
  appendHead(script, onLoad);
}

/** Resolves once the script has run; rejects when it cannot be loaded. */
export function addScriptP(address: string): Promise<void> {
  return new Promise((resolve, reject) => addScript(address, () => resolve(), reject));
}

/** Runs the code at once. */
export function addRawScript(text: string): void {
  appendHead(Object.assign(document.createElement('script'), SCRIPT, { nonce: pageNonce(), text }));
}

export async function addRawScriptP(text: string): Promise<void> {
  addRawScript(text);
}

/** On a bad line it asks again: panels and icons wait for their styles. */
export function addStyle(address: string, onLoad?: LoadHandler): void {
  const settings = { id: 'orvalia-stylesheet', type: 'text/css', rel: 'stylesheet', nonce: pageNonce(), href: onWidgetHost(address) };
  const link = Object.assign(document.createElement('link'), settings);
  let tries = 0;
  link.onerror = () => ++tries < MOST_TRIES && setTimeout(() => appendHead(link), pauseForFile(tries));
  appendHead(link, onLoad);
}
