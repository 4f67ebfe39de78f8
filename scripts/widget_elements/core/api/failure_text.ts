/** For a failure that comes without a text of its own. */
export const UNEXPLAINED_FAILURE = 'Something bad happened, please try again.';

/** What a shopper is told about a failed call: the server's own text, if it gave one. */
export function failureText(reason: unknown): string {
  if (typeof reason === 'string' && reason) return reason;
  const { description } = (reason ?? {}) as { description?: unknown };
  return typeof description === 'string' && description ? description : UNEXPLAINED_FAILURE;
}
