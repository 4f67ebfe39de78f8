import { mdiGlassCocktail, mdiStorefront } from '@mdi/js';

export type MarkerType = 'onlineStore' | 'localStore' | 'localBar';

/** Where the colour goes; see `paintMarker`. */
export const COLOR_PLACEHOLDER = '{ov-main-alt}';

const BALL_HEADED_PIN = 'M12 2.5a5 5 0 0 1 1.2 9.86V21.5h-2.4v-9.14A5 5 0 0 1 12 2.5z';

const PIN = 'M14.65 0C6.6 0 0 6.5 0 14.5c0 10.3 14.65 23.9 14.65 23.9S29.3 24.8 29.3 14.5C29.3 6.5 22.7 0 14.65 0z';
const OUTLINE = `${PIN}M14.65 1.9c7 0 12.75 5.7 12.75 12.6 0 7.7-9.7 18.1-12.75 21.2C11.6 32.6 1.9 22.2 1.9 14.5 1.9 7.6 7.65 1.9 14.65 1.9z`;

/** A map pin: its ground, its outline, and the symbol of the business. */
function marker(symbol: string): string {
  return `
    data:image/svg+xml;utf-8,<svg xmlns="http://www.w3.org/2000/svg" width="36" height="36" viewBox="0 0 29.3 38.4">
      <path fill="white" d="${PIN}"/>
      <path fill="${COLOR_PLACEHOLDER}" fill-rule="evenodd" d="${OUTLINE}"/>
      <path fill="${COLOR_PLACEHOLDER}" transform="translate(6.65 6.3) scale(0.667)" d="${symbol}"/>
    </svg>
  `;
}

export const BUSINESS_MARKER_SVGS: Record<MarkerType, string> = {
  onlineStore: marker(mdiStorefront),
  localStore: marker(BALL_HEADED_PIN),
  localBar: marker(mdiGlassCocktail),
};
