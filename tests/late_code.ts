import { type BrowserContext } from '@playwright/test';
import { type Shop } from './rig.ts';

/** Until the function that it returns is called, neither the components nor the inner frame arrive. */
export async function delayCode(context: BrowserContext, shop: Shop): Promise<() => void> {
  const late = Promise.withResolvers<void>();
  for (const file of ['widget_iframe.html', 'app/main.js']) {
    await context.route(`${shop.widgetHost}/${file}`, async route => {
      await late.promise;
      await route.continue();
    });
  }
  return late.resolve;
}
