import { type FastifyReply, type FastifyRequest } from 'fastify';
import { randomUUID } from 'node:crypto';
import { type Cart } from './cart.ts';

/**
 * With `__Host-`, browsers take the cookie from this very host alone: a neighbour under the same parent name can't plant a
 * session of its own in it. They want https for that.
 */
const cookieName = ({ protocol }: Pick<FastifyRequest, 'protocol'>) => (protocol === 'https' ? '__Host-sarvik_session' : 'sarvik_session');

export const sessionCookie = (request: FastifyRequest): string | undefined => request.cookies[cookieName(request)];

/**
 * Our frames are strangers on a merchant's site, whichever host they call: that asks for `SameSite=None` and `Secure`.
 * `Partitioned` gives each merchant's site a session of its own. Browsers that refuse the cookies of other sites still
 * take such a one, and whoever else frames us finds nobody signed in.
 *
 * Browsers take `Secure` from localhost without TLS, all but Safari, where the shopper is remembered on localhost alone.
 */
export function keepSession(reply: FastifyReply, id: string): FastifyReply {
  const { protocol, headers } = reply.request;
  const { 'user-agent': userAgent = '' } = headers;
  const isKeptFromSafari = protocol === 'http' && userAgent.includes('Safari') && !userAgent.includes('Chrome');
  const reach = isKeptFromSafari ? ({ sameSite: 'lax' } as const) : ({ sameSite: 'none', secure: true, partitioned: true } as const);
  return reply.setCookie(cookieName(reply.request), id, { path: '/', httpOnly: true, maxAge: 60 * 60 * 24 * 30, ...reach });
}

/** One browser: who is signed in, and the carts that it filled before signing in. */
export class Session {
  id = randomUUID();
  readonly #isLate: boolean;
  customerId: number | undefined;
  /** The business user, whose account is apart from the shopper's. */
  businessUserId: number | undefined;
  /** Set by the check whether the browser takes our cookie at all. */
  isKept = false;
  /** The carts by merchant id. */
  readonly carts = new Map<string, Cart>();

  /** A session with `isLate` is for a call that the page sent before it got the cookie of a sign-in, and must not replace that. */
  constructor(isLate = false) {
    this.#isLate = isLate;
  }

  /** Whose cart and lists the browser shows. */
  get userId(): number | undefined {
    return this.customerId ?? this.businessUserId;
  }

  get isSignedIn(): boolean {
    return this.userId !== undefined;
  }

  /** A browser that only looked around gets no cookie. */
  get isWorthKeeping(): boolean {
    return this.isSignedIn || (!this.#isLate && (this.isKept || this.carts.size > 0));
  }
}
