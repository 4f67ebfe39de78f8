import { expect, test } from '../rig.ts';

interface Services {
  /** The site tag's queue, and the pixel's: both services take over what waits there when their scripts arrive. */
  dataLayer?: ArrayLike<unknown>[];
  fbq?: { queue: ArrayLike<unknown>[] };
  orvaliaWidget: { analyticsManager: { addGoogleTrackers(ids: string[]): void; addFacebookPixels(ids: string[]): void; trackView(title: string): void } };
}

test('reports reach the services on a page that brings neither of their scripts', async ({ page, shop }) => {
  await shop.open(`<script src="${shop.widgetHost}/orvalia-elements.js"></script>${shop.embed()}`);
  await expect(page.locator('html')).toHaveAttribute('data-ready', 'true');
  const sent = await page.evaluate(() => {
    const { orvaliaWidget, dataLayer, fbq } = window as unknown as Services;
    orvaliaWidget.analyticsManager.trackView('Wines');
    orvaliaWidget.analyticsManager.addGoogleTrackers(['G-1']);
    orvaliaWidget.analyticsManager.addFacebookPixels(['F-1']);
    return [dataLayer!, fbq!.queue].map(queue => queue.map(command => Array.from(command).slice(0, 2)));
  });
  expect(sent).toEqual([
    [
      ['js', expect.anything()],
      ['config', 'G-1'],
      ['event', 'page_view'],
    ],
    [
      ['init', 'F-1'],
      ['track', 'PageView'],
    ],
  ]);
});
