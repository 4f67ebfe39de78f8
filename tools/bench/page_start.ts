import { median, withPage, type Benchmark } from './measure.ts';

const RUNS = 15;

/** From the start of the navigation to the ready event, with an empty cache. */
export const benchPageStart: Benchmark = async (browser, urls) => {
  const markup = `<script>
      addEventListener('OV_orvaliaWidgetReady', () => { window.readyAfter = performance.now(); });
    </script>
    <script src="${urls.widgets}/orvalia-widget.min.js"></script>`;
  const times: number[] = [];
  for (let run = 0; run < RUNS; run++) {
    times.push(await withPage(browser, markup, async page => (await page.waitForFunction('window.readyAfter')).jsonValue() as Promise<number>));
  }
  return [{ name: 'OV_orvaliaWidgetReady', value: `${median(times).toFixed(0)} ms (median of ${RUNS})` }];
};
