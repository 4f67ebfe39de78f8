/** For a failure that comes without a text of its own. */
export const UNEXPLAINED_FAILURE = 'Something bad happened, please try again.';

/** What a shopper is told about a failed call: the server's own text, if it gave one. */
export function failureText(reason: unknown): string {
  if (typeof reason === 'string' && reason) return reason;
  const { description, responseText } = (reason ?? {}) as { description?: unknown; responseText?: string };
  if (typeof description === 'string' && description) return description;
  return responseText ? failureText(envelope(responseText)) : UNEXPLAINED_FAILURE;
}

/** Of an answer with a status of failure; what stands before the server answers in other forms. */
function envelope(responseText: string): unknown {
  try {
    return { description: (JSON.parse(responseText) as { description?: unknown } | null)?.description };
  } catch {
    return undefined;
  }
}
