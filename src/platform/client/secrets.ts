/** Parts of the names under which secrets travel. */
export const SECRET = /password|passcode|nonce|token|cvv|secret/i;

/**
 * The address of a page as statistics may keep it: without the token by which anybody could choose a new password,
 * be it the value of a parameter or a part of the path. The body of a form is read as well.
 */
export function addressWithoutSecrets(address: string): string {
  return address
    .replace(/((?:^|[?&#])[^=&#?]*=)[^&#]*/g, (parameter, name: string) => (SECRET.test(parameter) ? name : parameter))
    .replace(/\/[^?#]+/g, pathWithoutSecrets);
}

/** The path without what follows "/reset-password/". */
function pathWithoutSecrets(path: string): string {
  const pieces = path.split('/');
  const place = pieces.findIndex(piece => /password/i.test(piece)) + 1;
  return place && place < pieces.length ? `${pieces.slice(0, place).join('/')}/` : path;
}
