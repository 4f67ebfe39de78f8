/** The page of the maps service that shows an address and the way to it. */
export function mapSearchAddress(address: string): string {
  return `https://www.google.com/maps/search/?api=1&query=${encodeURIComponent(address)}`;
}
