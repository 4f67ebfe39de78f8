import { mdiGlassCocktail, mdiStorefront } from '@mdi/js';
import { PIN, PIN_HEAD, PIN_RIM } from '../../../common/maps/pin_shape';

export type MarkerType = 'onlineStore' | 'localStore' | 'localBar';

/** Where the colour goes; see `paintMarker`. */
export const COLOR_PLACEHOLDER = '{ov-main-alt}';

const BALL_HEADED_PIN = 'M12 2.5a5 5 0 0 1 1.2 9.86V21.5h-2.4v-9.14A5 5 0 0 1 12 2.5z';

/** A map pin: its ground, its outline, and the symbol of the business. */
function marker(symbol: string): string {
  return `
    data:image/svg+xml;utf-8,<svg xmlns="http://www.w3.org/2000/svg" width="36" height="36" viewBox="0 0 29.3 38.4">
      <path fill="white" d="${PIN}"/>
      <path fill="${COLOR_PLACEHOLDER}" fill-rule="evenodd" d="${PIN_RIM}"/>
      <path fill="${COLOR_PLACEHOLDER}" transform="${PIN_HEAD}" d="${symbol}"/>
    </svg>
  `;
}

export const BUSINESS_MARKER_SVGS: Record<MarkerType, string> = {
  onlineStore: marker(mdiStorefront),
  localStore: marker(BALL_HEADED_PIN),
  localBar: marker(mdiGlassCocktail),
};
