import { API_ERROR } from '../../../web_platform/client/api_response';

interface Failure {
  /** Of an envelope. */
  result?: unknown;
  /** Of a request that has failed. */
  status?: unknown;
}

/** Whether a call was refused for want of a session, as far as the answer tells. */
export function isSessionRefusal(failure: unknown): boolean {
  const { result, status } = (failure ?? {}) as Failure;
  return result === API_ERROR.authorizationError || result === API_ERROR.authenticationError || status === 401;
}

/** What the question who is signed in fails with when nobody is, in contrast to a server that can't tell. */
export function isNobody(failure: unknown): boolean {
  const { result, status } = (failure ?? {}) as Failure;
  return status === 401 || (typeof result === 'number' && result !== API_ERROR.unknownError);
}
