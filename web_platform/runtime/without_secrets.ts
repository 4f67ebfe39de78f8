import { SECRET } from '../client/secrets';

const SECRET_IN_FORM = new RegExp(`([^&=]*(?:${SECRET.source})[^&=]*=)[^&]*`, 'gi');
const HIDDEN = '(hidden)';

/** A copy for the log: among what windows tell each other are a shopper's passwords and cards. */
export function withoutSecrets(data: unknown = null): unknown {
  try {
    return JSON.parse(
      JSON.stringify(data, (key, value: unknown) => {
        if (SECRET.test(key)) return HIDDEN;
        return typeof value === 'string' ? value.replace(SECRET_IN_FORM, `$1${HIDDEN}`) : value;
      }),
    );
  } catch {
    return HIDDEN; // it has no JSON form
  }
}
