const SECRET = /password|nonce|token|cvv/i;
const SECRET_IN_FORM = /([^&=]*(?:password|nonce|token|cvv)[^&=]*=)[^&]*/gi;
const HIDDEN = '(hidden)';
// Deeper than any record we send, and an end for one that holds itself.
const MAX_DEPTH = 12;

/** A copy for the log: among what windows tell each other are a shopper's passwords and cards. */
export function withoutSecrets(data: unknown, depth = 0): unknown {
  if (typeof data === 'string') return data.replace(SECRET_IN_FORM, `$1${HIDDEN}`);
  if (depth > MAX_DEPTH) return HIDDEN;
  if (Array.isArray(data)) return data.map(item => withoutSecrets(item, depth + 1));
  if (!isPlainRecord(data)) return data;
  return Object.fromEntries(Object.entries(data).map(([key, value]) => [key, SECRET.test(key) ? HIDDEN : withoutSecrets(value, depth + 1)]));
}

function isPlainRecord(value: unknown): value is Record<string, unknown> {
  if (typeof value !== 'object' || value === null) return false;
  const prototype = Object.getPrototypeOf(value) as unknown;
  return prototype === null || prototype === Object.prototype;
}
