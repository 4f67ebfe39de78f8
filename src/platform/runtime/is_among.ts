/** Whether a list of the settings names the origin. Imports nothing: the servers for development ask as well. */
export function isAmong(patterns: readonly string[], origin: string): boolean {
  return patterns.some(pattern => pattern === '*' || toExpression(pattern).test(origin));
}

/** `https://*.shop.example` admits one label, `http://localhost:*` any port. */
function toExpression(pattern: string): RegExp {
  const escaped = pattern.replace(/[.+?^${}()|[\]\\]/g, '\\$&');
  return new RegExp(`^${escaped.replace(/:\*$/, '(:\\d+)?').replaceAll('*', '[^./:]+')}$`, 'i');
}
