/** Parts of the names under which secrets travel. */
export const SECRET = /password|passcode|nonce|token|cvv|secret/i;
/** The same in a value, which may hold a whole address or record: there, too, it is the name that tells. */
const SECRET_WITHIN = /(?:password|passcode|nonce|token|cvv|secret)[\w%[\]-]{0,40}(?:[=/":]|%(?:25)?(?:3D|2F|22|3A))/i;

/**
 * The address of a page as statistics may keep it: without the token by which anybody could choose a new password,
 * be it the value of a parameter or a part of the path. The body of a form is read as well.
 */
export function addressWithoutSecrets(address: string): string {
  return address
    .replace(/((?:^|[?&#])[^=&#?]*=)[^&#]*/g, (parameter, name: string) => (SECRET.test(name) || SECRET_WITHIN.test(parameter) ? name : parameter))
    .replace(/\/[^?#]+/g, pathWithoutSecrets);
}

/** The path without what follows "/reset-password/". */
function pathWithoutSecrets(path: string): string {
  const pieces = path.split('/');
  const place = pieces.findIndex(piece => /password/i.test(piece)) + 1;
  return place && place < pieces.length ? `${pieces.slice(0, place).join('/')}/` : path;
}
