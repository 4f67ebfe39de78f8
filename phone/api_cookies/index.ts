import { registerPlugin } from '@capacitor/core';

/** The cookies by name. */
export type Cookies = Record<string, string>;

/** The web view's cookies for an address, also those that no script of the page may see. */
export interface ApiCookiesPlugin {
  read(request: { url: string }): Promise<{ cookies: Cookies }>;
  /** The cookies last as long as the web view runs. */
  write(request: { url: string; cookies: Cookies }): Promise<void>;
  remove(request: { url: string; names: string[] }): Promise<void>;
}

export const ApiCookies = registerPlugin<ApiCookiesPlugin>('ApiCookies');
