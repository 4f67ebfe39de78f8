import { randomUUID } from 'node:crypto';
import { type Cart } from './cart.ts';

export const SESSION_COOKIE = 'sarvik_session';

/**
 * Merchants' pages live on other sites, which asks for `secure`. Browsers take that from localhost without TLS, all but
 * Safari, where the shopper is remembered on localhost alone.
 */
export function sessionCookieOptions(userAgent = '') {
  const isSafari = userAgent.includes('Safari') && !userAgent.includes('Chrome');
  return { path: '/', httpOnly: true, sameSite: isSafari ? 'lax' : 'none', secure: !isSafari, maxAge: 60 * 60 * 24 * 30 } as const;
}

/** One browser: who is signed in, and the carts that it filled before signing in. */
export class Session {
  readonly id: string;
  customerId: number | undefined;
  /** The business user, whose account is apart from the shopper's. */
  businessUserId: number | undefined;
  /** Set by the check whether the browser takes our cookie at all. */
  isKept = false;
  /** By merchant id. */
  readonly carts = new Map<string, Cart>();

  constructor(id: string = randomUUID()) {
    this.id = id;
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
    return this.isKept || this.isSignedIn || this.carts.size > 0;
  }
}
