import type { PageModuleName } from '../pages/page_table';
import { takeCalls } from '../platform/runtime/platform_ready';
import { PAGE_MODULES } from './page_modules';

/** Fetches a module at once and starts it when `isReady` has resolved; when that fails, it never starts. */
export async function bootPageModule(name: PageModuleName, body: HTMLElement = document.body, isReady?: Promise<unknown>): Promise<void> {
  const [module] = await Promise.all([PAGE_MODULES[name](), isReady]);
  // From here on the API client speaks for the page's merchant.
  takeCalls();
  await module.start(body);
}
