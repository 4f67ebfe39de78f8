import { addressWithoutSecrets, SECRET } from '../client/secrets';

const HIDDEN = '(hidden)';

/** A copy for the log: among what windows tell each other are a shopper's passwords and cards. */
export function withoutSecrets(data: unknown = null): unknown {
  try {
    return JSON.parse(
      JSON.stringify(data, (key, value: unknown) => {
        if (SECRET.test(key)) return HIDDEN;
        return typeof value === 'string' ? addressWithoutSecrets(value) : value;
      }),
    );
  } catch {
    return HIDDEN; // it has no JSON form
  }
}
