/**
 * Plain pages in place of the framed cart and profile. Each takes part in the conversation of widget and page, and
 * writes down what it was asked, in `heard`.
 */
import { type BrowserContext, type Frame, type Page } from '@playwright/test';
import { type Shop } from '../rig.ts';

const PAGES = {
  cart: {
    file: 'widget_mobile.html',
    name: 'Cart',
    calls: ['goToCheckout', 'customerChanged', 'sourceURL', 'opened', 'closed', 'wineClubCheckout', 'canUseExternalCheckout'],
  },
  profile: {
    file: 'customer_profile.html',
    name: 'CustomerProfile',
    calls: ['setMerchant', 'loadFromCookie', 'customerLogin', 'customerLogout', 'addDeliveryAddress', 'opened', 'closed'],
  },
};

export type TestPage = keyof typeof PAGES;

/** `delayMs` is how long the page takes to start. */
export async function serveTestPages(context: BrowserContext, shop: Shop, delayMs = 0): Promise<void> {
  for (const { file, name, calls } of Object.values(PAGES)) {
    const script = `
      window.heard = [];
      const { register, call } = orvaliaWidget.utils.remote_function;
      window.ask = (name, data) => call('${name}_' + name, data);
      for (const name of ${JSON.stringify(['setColorScheme', 'setInitializationParams', ...calls])})
        register('${name}_' + name, data => (heard.push([name, data]), name === 'addDeliveryAddress' ? { saved: data.address } : undefined));
      setTimeout(() => call('${name}_innerReady'), ${delayMs});`;
    await context.route(`${shop.widgetHost}/${file}*`, route =>
      route.fulfill({
        contentType: 'text/html',
        body: `<!doctype html><title>${name}</title><body><h1>${name}</h1><script src="/scripts/orvalia-widget-header.js"></script><script>${script}</script>`,
      }),
    );
  }
}

export function framesOf(page: Page, kind: TestPage): Frame[] {
  return page.frames().filter(frame => frame.url().includes(PAGES[kind].file));
}

export const heardBy = async (page: Page, kind: TestPage): Promise<[name: string, data: unknown][]> =>
  (await framesOf(page, kind)[0]?.evaluate('window.heard')) as [string, unknown][];
