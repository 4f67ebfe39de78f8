import { type CookieSerializeOptions } from '@fastify/cookie';
import { type FastifyRequest } from 'fastify';
import { randomUUID } from 'node:crypto';
import { type Cart } from './cart.ts';

export const SESSION_COOKIE = 'sarvik_session';

/**
 * Our frames are strangers on a merchant's site, whichever host they call: that asks for `SameSite=None` and `Secure`.
 * `Partitioned` gives each merchant's site a session of its own. Browsers that refuse the cookies of other sites still
 * take such a one, and whoever else frames us finds nobody signed in.
 *
 * Browsers take `Secure` from localhost without TLS, all but Safari, where the shopper is remembered on localhost alone.
 */
export function sessionCookieOptions({ protocol, headers }: Pick<FastifyRequest, 'protocol' | 'headers'>): CookieSerializeOptions {
  const { 'user-agent': userAgent = '' } = headers;
  const isKeptFromSafari = protocol === 'http' && userAgent.includes('Safari') && !userAgent.includes('Chrome');
  const reach = isKeptFromSafari ? ({ sameSite: 'lax' } as const) : ({ sameSite: 'none', secure: true, partitioned: true } as const);
  return { path: '/', httpOnly: true, maxAge: 60 * 60 * 24 * 30, ...reach };
}

/** One browser: who is signed in, and the carts that it filled before signing in. */
export class Session {
  readonly id: string;
  readonly #isLate: boolean;
  customerId: number | undefined;
  /** The business user, whose account is apart from the shopper's. */
  businessUserId: number | undefined;
  /** Set by the check whether the browser takes our cookie at all. */
  isKept = false;
  /** The carts by merchant id. */
  readonly carts = new Map<string, Cart>();

  /** A session with `isLate` is for a call that the page sent before it got the cookie of a sign-in, and must not replace that. */
  constructor(id: string = randomUUID(), isLate = false) {
    this.id = id;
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
