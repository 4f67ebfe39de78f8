/** Addresses of what the pages load, relative to the widget host. The platform's scripts share them, so nothing is imported here. */
export const HEADER_SCRIPT = 'scripts/orvalia-widget-header.min.js';
export const ELEMENTS_SCRIPT = 'orvalia-elements.js';
export const MODULE_APPLICATION = 'app/main.js';

export const libraryScript = (library: 'full' | 'basic') => `scripts/library_${library}.js`;

/** The style sheet of both libraries: animations. The component kit's styles arrive with its components. */
export const LIBRARY_STYLES = 'styles/animations.css';

/** The maps service; empty when the installation has no key. */
export function mapsScript({ mapsScript: address, mapsBrowserKey: key }: { mapsScript: string; mapsBrowserKey: string }): string {
  if (!address || !key) return '';
  const query = new URLSearchParams({ v: 'quarterly', libraries: 'places,visualization,drawing,geometry', loading: 'async', key });
  return `${address}?${query}`;
}
