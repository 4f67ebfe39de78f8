import { Geolocation } from '@capacitor/geolocation';

/** On an iPhone a page with an address of the shop's own counts as insecure, and its web view tells such pages no place. */
export function locateByPhone(): void {
  if (window.isSecureContext) return;
  const getCurrentPosition: typeof navigator.geolocation.getCurrentPosition = (tell, fail, options) =>
    void Geolocation.getCurrentPosition(options ?? undefined).then(
      position => tell(position as unknown as GeolocationPosition),
      (reason: unknown) => fail?.({ code: 2, message: String(reason), PERMISSION_DENIED: 1, POSITION_UNAVAILABLE: 2, TIMEOUT: 3 }),
    );
  Object.defineProperty(navigator, 'geolocation', { configurable: true, value: { getCurrentPosition } });
}
