/**
 * Parallel tests share the server, not its state: a call belongs to the scope whose key it carries as the
 * header or field `test_scope`, as its `api_key` or in the cookie `test_scope`, and else to the default scope.
 */
import { randomBytes } from 'node:crypto';
import { text, type Fields } from './fields.ts';
import { Shop } from './shop/shop.ts';

export interface Rule {
  method?: string;
  /** Part of the path, or a pattern between slashes: "/orders\/\d+/". */
  path: string;
  delay_ms?: number;
  status?: number;
  /** Sent in place of the answer. */
  body?: unknown;
  /** Cuts the connection without an answer. */
  drop?: boolean;
  /** How many calls the rule lasts for; without end when absent. */
  times?: number;
}

export interface ReceivedRequest {
  method: string;
  /** The path as sent, without the query: "/api/v1/cart/customer/101.json". */
  path: string;
  query: Fields;
  body: unknown;
  origin: string | null;
  has_cookie: boolean;
}

const KEPT_REQUESTS = 5000;

export class Scope {
  shop: Shop;
  rules: Rule[] = [];
  requests: ReceivedRequest[] = [];

  readonly #shopOptions: { isLogging?: boolean };

  constructor(shopOptions = {}) {
    this.#shopOptions = shopOptions;
    this.shop = new Shop(shopOptions);
  }

  reset(): void {
    this.shop = new Shop(this.#shopOptions);
    this.rules = [];
    this.requests = [];
  }

  receive(request: ReceivedRequest): void {
    this.requests.push(request);
    if (this.requests.length > KEPT_REQUESTS) this.requests.shift();
  }

  /** The newest rule that fits the call, used up by one. */
  takeRule(method: string, path: string): Rule | undefined {
    const rule = this.rules.findLast(
      ({ times, ...wanted }) => times !== 0 && (!wanted.method || wanted.method.toUpperCase() === method) && matches(path, wanted.path),
    );
    if (rule?.times !== undefined) rule.times--;
    return rule;
  }
}

export class Scopes {
  readonly #default = new Scope({ isLogging: true });
  readonly #scopes = new Map<string, Scope>();

  create(): string {
    const key = randomBytes(16).toString('hex');
    this.#scopes.set(key, new Scope());
    return key;
  }

  delete(key: string): void {
    this.#scopes.delete(key);
  }

  /** The first of the keys that names a scope decides. */
  find(...keys: unknown[]): Scope {
    for (const key of keys) {
      const scope = this.#scopes.get(text(key));
      if (scope) return scope;
    }
    return this.#default;
  }
}

export function matches(path: string, wanted: string): boolean {
  const pattern = /^\/(.+)\/$/.exec(wanted)?.[1];
  return pattern === undefined ? path.includes(wanted) : new RegExp(pattern).test(path);
}
