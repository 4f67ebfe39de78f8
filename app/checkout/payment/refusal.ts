import { failureText } from '../../../scripts/common/api/failure_text';

interface Envelope {
  result?: unknown;
  errors?: unknown;
  description?: unknown;
}

/** The server's code for what it refuses; undefined when it hasn't answered. */
export function resultOf(failure: unknown): unknown {
  return (failure as Envelope | null | undefined)?.result;
}

/** The server's own words, with every reason that it gives. */
export function refusalText(failure: unknown, otherwise?: string): string {
  const { errors, description } = (failure ?? {}) as Envelope;
  const reasons = (Array.isArray(errors) ? errors : [errors]).filter(reason => typeof reason === 'string' && reason);
  if (reasons.length > 0) return reasons.join(' ');
  return typeof failure === 'string' || description || !otherwise ? failureText(failure) : otherwise;
}
