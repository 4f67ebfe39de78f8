/** A record in the route of a framed page. The page decodes what its address holds, so the signs that mean something there are escaped. */
export function routeJson(record: unknown): string {
  return JSON.stringify(record).replace(/[%&#+]/g, encodeURIComponent);
}
