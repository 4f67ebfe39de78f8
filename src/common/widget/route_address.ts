/** The addresses of a framed page's screens, which stand behind the "#": "/widget/7/search?query_params={…}". */

/** Answers the parameters of an address that fits the pattern. */
export function routeReader(pattern: string): (address: string) => Record<string, string> | undefined {
  const [path = '', query = ''] = pattern.split('?');
  const names = query.split('&').filter(Boolean);
  const expression = new RegExp(`^${path.replace(/:(\w+)/g, '(?<$1>[^/?]+)')}/?(?:\\?|$)`);

  return address => {
    const match = expression.exec(address);
    if (!match) return undefined;
    const params = Object.entries(match.groups ?? {});
    for (const name of names) {
      // Content brings bare JSON, in which "&" may stand: a value ends where the next known name begins.
      const value = new RegExp(`[?&]${name}=(.*?)(?=&(?:${names.join('|')})=|$)`, 's').exec(address)?.[1];
      if (value !== undefined) params.push([name, value]);
    }
    return Object.fromEntries(params.map(([name, value]) => [name, decode(value)]));
  };
}

/** A "%" that encodes nothing stays: older pages write their texts as they are. */
function decode(text: string): string {
  return text.replace(/(?:%[\da-f]{2})+/gi, encoded => {
    try {
      return decodeURIComponent(encoded);
    } catch {
      return encoded;
    }
  });
}

export function writeRoute(path: string, parameters: Readonly<Record<string, string | undefined>> = {}): string {
  const written = Object.entries(parameters).flatMap(([name, value]) => (value ? [`${name}=${encodeURIComponent(value)}`] : []));
  return written.length ? `${path}?${written.join('&')}` : path;
}
