/** Shown until the store front knows its store; the store front then hides it and shows the view below. */
const LOADER = `<div id="ov-loader" class="spinner-store-front" role="status" aria-label="Loading">
<svg width="60" height="60" viewBox="0 0 44 44" fill="none" stroke="currentColor" stroke-width="2" aria-hidden="true">
${ring('0s')}
${ring('-1s')}
</svg>
</div>`;

const VIEW = '<div id="ov-store-front" hidden></div>';

/** The body of the store-front page. */
export const STORE_FRONT_BODY = [LOADER, `<main>${VIEW}</main>`];

/**
 * What the inline store front puts into a merchant's page. There it flows with the page: parts that scroll by
 * themselves in a frame carry the class "ov-scroll" and don't do so here.
 */
export const INLINE_STORE_FRONT = `<div hidden>
<style>
#orvalia-store-front { position: relative; height: auto; overflow-y: visible; background: transparent; }
#orvalia-store-front .ov-scroll { position: static; height: auto; overflow: visible; }
#orvalia-store-front #ov-loader:not([hidden]) { display: flex; justify-content: center; padding: 48px 0; }
#orvalia-store-front #ov-store-front { padding-bottom: 50px; }
#orvalia-store-front [hidden] { display: none; }
</style>
</div>
<div id="orvalia-store-front">
${LOADER}
${VIEW}
</div>
`;

function ring(start: string): string {
  const pulse = `begin="${start}" dur="2s" repeatCount="indefinite"`;
  return `<circle cx="22" cy="22" r="1"><animate attributeName="r" values="1;20" ${pulse}/><animate attributeName="stroke-opacity" values="1;0" ${pulse}/></circle>`;
}
