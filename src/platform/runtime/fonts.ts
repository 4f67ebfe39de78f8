/**
 * The merchant's two fonts. Each style element has an id, and a page whose own head already has one keeps it,
 * so every page module may ask for the fonts without loading them twice.
 */
import { settings } from '../../../settings';
import { appendHead } from './page_elements';
import { pageNonce } from './page_nonce';

export interface FontConfig {
  headingFont?: string;
  bodyFont?: string;
}

export type FontSection = 'heading' | 'body';

const HEADINGS = ['h1', 'h2', 'h3', 'h4', 'h5', 'h6', '.title'].map(heading => `html body ${heading}`);
/** The component kit's own fonts have more weight than a plain selector. */
const inKit = (selector: string) => `${selector}[class*='mat']`;

const SELECTORS: Record<FontSection, string[]> = {
  heading: [...HEADINGS, ...HEADINGS.map(inKit)],
  body: ['html body *', inKit('html body *')],
};

export const sectionToGoogleFontLinkId = (section: FontSection) => `google-${section}-font-link`;
export const sectionToGoogleFontStyleId = (section: FontSection) => `google-${section}-font-style`;
export const getFormComponentsFontStyleId = () => 'form-components-font-style';

const isInHead = (id: string) => document.head.querySelector(`#${id}`) !== null;

export const doesGoogleFontLinkOrStyleImportExist = (section: FontSection) => isInHead(sectionToGoogleFontLinkId(section));
export const doesGoogleFontStyleExist = (section: FontSection) => isInHead(sectionToGoogleFontStyleId(section));
export const doesFormComponentsFontStyleExist = () => document.getElementById(getFormComponentsFontStyleId()) !== null;

function appendStyle(id: string, textContent: string): void {
  appendHead(Object.assign(document.createElement('style'), { id, nonce: pageNonce(), textContent }));
}

export function injectGoogleFontStyleImport(font: string, section: FontSection): void {
  const weights = '100;200;300;400;500;600;700;800;900';
  const address = `${settings.googleFontsUrl}?family=${encodeURIComponent(font)}:wght@${weights}&display=swap`;
  appendStyle(sectionToGoogleFontLinkId(section), `@import url("${address}");`);
}

export function injectFontStyleToSelectors(font: string, section: FontSection, selectors: string[]): void {
  // As a quoted text, a name cannot end the rule that holds it. Without that font a framed page looks like the page around it.
  const fonts = `${JSON.stringify(font)}, var(--ov-page-font, system-ui), sans-serif`;
  appendStyle(sectionToGoogleFontStyleId(section), `${selectors.join(', ')} { font-family: ${fonts}; }`);
}

export function injectFormComponentsFontStyle(): void {
  const controls = ['input', 'select', 'textarea', 'label', 'button', 'option'].map(control => `html body ${control}`);
  appendStyle(getFormComponentsFontStyleId(), `${controls.join(', ')} { font-family: inherit; }`);
}

export function handleConfigFonts(config?: FontConfig | null): void {
  if (!config) return;
  const { headingFont, bodyFont } = config;
  const inject = (section: FontSection, font: string | undefined, isImported: boolean) => {
    if (!font) return;
    if (!isImported && !doesGoogleFontLinkOrStyleImportExist(section)) injectGoogleFontStyleImport(font, section);
    if (!doesGoogleFontStyleExist(section)) injectFontStyleToSelectors(font, section, SELECTORS[section]);
  };
  inject('heading', headingFont, false);
  inject('body', bodyFont, bodyFont === headingFont);
  if (!doesFormComponentsFontStyleExist()) injectFormComponentsFontStyle();
}
