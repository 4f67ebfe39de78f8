import { Injectable, signal } from '@angular/core';

/**
 * What the widget on the merchant's page tells its page, once. Kept apart from the screens, which may be drawn anew.
 * Templates and `computed()` follow what they read here.
 */
@Injectable({ providedIn: 'root' })
export class InitializationParamsService {
  private readonly params = signal<Readonly<Record<string, unknown>>>({});

  getParam(name: string): unknown {
    return this.hasParam(name) ? this.params()[name] : undefined;
  }

  hasParam(name: string): boolean {
    return Object.hasOwn(this.params(), name);
  }

  /** What was there before is gone. */
  setParams(params: Record<string, unknown>): void {
    this.params.set(structuredClone(params));
  }
}
