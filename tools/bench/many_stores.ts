import type { Frame, Page } from 'playwright-core';
import { API_KEY, median, withPage, type Benchmark, type Urls } from './measure.ts';

const STORES = 500;
const TYPED = 'Hoboken, New Jersey';
const PAUSE_MS = 60;

/** From a key in the address field to the next picture, with all stores of a large chain in the list, and on a map beside it. */
export const benchManyStores: Benchmark = async (browser, urls) => {
  const configuration = await largeChain(urls);
  const measure = (markup: string, onReady: string, place: (page: Page) => Promise<Frame>) =>
    withPage(browser, page(urls, markup, onReady), async page => {
      await page.route('**/web_data/**', route =>
        route.fulfill({
          json: { result: 0, data: configuration },
          headers: { 'access-control-allow-origin': new URL(urls.widgets).origin, 'access-control-allow-credentials': 'true' },
        }),
      );
      await page.reload();
      const frame = await place(page);
      await frame.waitForFunction(count => document.querySelectorAll('ov-merchant-card, ov-business-card').length === count, STORES);
      return frame.evaluate(typeInto, { text: TYPED, pauseMs: PAUSE_MS });
    });

  const picker = `new orvaliaWidget.MultiStorePickerWidget('store', { webId: 'demo' })`;
  const list = await measure('<div id="store"></div>', picker, async page => {
    const frame = await page.waitForSelector('#orvalia-multi-store-picker-list-stores-iframe', { state: 'attached' });
    await page.addStyleTag({ content: '#orvalia-multi-store-picker-list-stores-iframe-container { display: block !important }' });
    return (await frame.contentFrame())!;
  });
  const configure = `orvaliaWidget.utils.resource_storage.fetchWebConfig('demo').then(configuration => orvaliaWidget.configManager.fromRaw(configuration))`;
  const map = await measure('<ov-elements.chain-store-picker></ov-elements.chain-store-picker>', configure, page => Promise.resolve(page.mainFrame()));
  const tell = (times: number[]) => `${median(times).toFixed(0)} ms, the slowest ${Math.max(...times).toFixed(0)} ms`;
  return [
    { name: `A key above a list of ${STORES} stores (at most 50 ms)`, value: tell(list) },
    { name: `A key above a list and a map of ${STORES} stores (at most 50 ms)`, value: tell(map) },
  ];
};

interface Site {
  merchant_configs: { merchant: { id: number; name: string; address: object } }[];
}

async function largeChain({ api }: Urls): Promise<Site> {
  const response = await fetch(`${api}/api/v1/web_data/demo.json?api_key=${API_KEY}`);
  const { data } = (await response.json()) as { data: Site };
  const [first] = data.merchant_configs;
  const merchant_configs = Array.from({ length: STORES }, (_, number) => {
    const location = { type: 'Point', coordinates: [-74 + (number % 25) / 50, 40.6 + Math.floor(number / 25) / 80] };
    return { ...first, merchant: { ...first!.merchant, id: 20_000 + number, name: `Store ${number}`, address: { ...first!.merchant.address, location } } };
  });
  return { ...data, merchant_configs };
}

function page({ widgets }: Urls, markup: string, onReady: string): string {
  return `<script>
      function orvaliaWidgetInit() {
        orvaliaWidget.init({ api_key: '${API_KEY}' }, () => { ${onReady} });
      }
    </script>
    <script src="${widgets}/orvalia-elements.js"></script>
    <script src="${widgets}/orvalia-widget-bundle.min.js"></script>
    ${markup}`;
}

// Runs in the browser.
async function typeInto({ text, pauseMs }: { text: string; pauseMs: number }): Promise<number[]> {
  const field = document.querySelector<HTMLInputElement>('[role=combobox]')!;
  field.focus();
  const times: number[] = [];
  for (const key of text) {
    const start = performance.now();
    field.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
    field.value += key;
    field.dispatchEvent(new Event('input', { bubbles: true }));
    await new Promise(requestAnimationFrame);
    // The picture is drawn between the frame's callbacks and the next task.
    await new Promise(resolve => setTimeout(resolve));
    times.push(performance.now() - start);
    await new Promise(resolve => setTimeout(resolve, pauseMs));
  }
  return times;
}
