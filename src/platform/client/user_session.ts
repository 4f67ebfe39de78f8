/**
 * The server answers nobody, too: with an empty cart, or with a total that lacks the customer's credit. Such an answer says nothing
 * about a customer whose session has run out. So whatever nobody can ask for as well is asked in his name:
 *
 *     const answer = await inUsersName(() => cartSync.get(merchantId));
 *
 * The server is asked at the same time whether it still knows him. If not, he signs in again, and only what is read then counts.
 */
import { windowState } from '../window/window_store';

/** Kept by the `Session` of the window. */
export interface UserSession {
  /**
   * Asks the server who is signed in. True once the page's customer has come back to a session that had run out. False at once while
   * the server knows him, or when he stays away.
   */
  renew(): Promise<boolean>;
  /** What is asked meanwhile is the sign-in's own, which can't wait for itself. */
  readonly isSigningIn: boolean;
  /** Whether the shopper is asked to sign in, be it by the page around this window. */
  isSignInOpen(): Promise<boolean>;
  /** Nobody is signed in, and the browser knows who was: he hasn't signed out. */
  readonly hasRunOut: boolean;
}

interface KnownSession {
  current?: UserSession | undefined;
  /** Told with each answer of `renew()`, before whoever waits for it goes on. */
  afterRenewal?: (isRenewed: boolean) => void;
}

export const userSession = windowState<KnownSession>('session of the user', () => ({}));

/** How much longer than for an answer itself to wait for a server that doesn't say whether it knows the customer. */
const PATIENCE_MS = 2000;

/** `mayStand`: whether an answer counts though the server doesn't say for whom it was. Nobody has a full cart, and a total is asked for again before somebody buys. */
export async function inUsersName<Answer>(ask: () => PromiseLike<Answer>, mayStand: (answer: Answer) => boolean = () => false): Promise<Answer> {
  const session = userSession().current;
  const isRenewed = session?.renew();
  const answer = (async () => ask())();
  const isSilent = answer.then(async given => {
    if (!session || !mayStand(given)) return isRenewed;
    await new Promise(resolve => setTimeout(resolve, PATIENCE_MS));
    return (await session.isSignInOpen()) && isRenewed;
  });
  // A refusal, too, may be meant for nobody.
  return (await Promise.race([isRenewed, isSilent.catch(() => isRenewed)])) ? ask() : answer;
}
