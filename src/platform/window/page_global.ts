/**
 * A global that scripts have set, others' too. Browsers also offer the page's elements under their ids: a map that stands in
 * `<div id="map">` isn't the div, and a review may hold a picture called "Stripe".
 */
export const pageGlobal = <Value>(name: string): Value | undefined => (Object.hasOwn(window, name) ? (Reflect.get(window, name) as Value) : undefined);
