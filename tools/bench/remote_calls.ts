/*
 * Measures calls through `remote_function` from a page to the widget's inner frame: their rate,
 * that rate against plain messages, and what 100,000 calls leave on the heap. The frame has to
 * register its answers before the page makes a call. A warm-up and the timed rounds come next, and
 * the heap runs follow on the same page. Functions that run in the browser get their values only
 * through their arguments.
 */
import type { Page } from 'playwright-core';
import { median, withPage, type Benchmark } from './measure.ts';

const ROUNDS = 80;
const CALLS_PER_ROUND = 100;
const CALLS_FOR_HEAP = 100_000;

interface RemoteFunction {
  register(name: string, handler: (data: unknown) => unknown): void;
  call(name: string, data?: unknown): Promise<unknown>;
}

type BenchWindow = typeof globalThis & { orvaliaWidget: { utils: { remote_function: RemoteFunction } } };

/**
 * Our calls between a merchant's page and a frame against bare `postMessage` round trips between the same two windows,
 * in turns, so that both meet the same machine.
 */
export const benchRemoteCalls: Benchmark = (browser, urls) => {
  // Defined ahead of the widget's script, so that it exists by the time it is called. The title is
  // the signal that the wait below looks for.
  const markup = `<script>orvaliaWidgetReady = () => { document.title = 'ready'; }</script>
    <script src="${urls.widgets}/orvalia-widget.min.js"></script>`;
  return withPage(browser, markup, async page => {
    await page.waitForFunction(() => document.title === 'ready');
    const frame = page.frames().find(candidate => candidate.url().endsWith('/widget_iframe.html'));
    if (!frame) throw new Error('The page has no inner frame.');
    // A bare call has no time limit, so without these answers the first round would never end.
    await frame.evaluate(answerBothWays);
    await page.evaluate(measureRounds, { rounds: 1, calls: 2000 }); // warms up
    const times = await page.evaluate(measureRounds, { rounds: ROUNDS, calls: CALLS_PER_ROUND });
    const bare = median(times.map(round => round.bare));
    const ours = median(times.map(round => round.ours));
    // Both medians are milliseconds for a round of 100 calls. If ours takes 50 ms and the bare one
    // 20 ms, that gives 2000 calls per second and a rate of 40 %.
    return [
      { name: 'Calls one after another', value: `${((CALLS_PER_ROUND / ours) * 1000).toFixed(0)} per second` },
      { name: 'Their rate against bare postMessage', value: `${((bare / ours) * 100).toFixed(0)} %` },
      { name: 'Heap growth over 100,000 calls', value: await measureGrowth(page, 'bench_echo') },
      { name: 'Heap growth over 100,000 calls that nobody answers', value: await measureGrowth(page, 'bench_nobody') },
    ];
  });
};

// The functions below run in the browser.

function answerBothWays(): void {
  addEventListener('message', ({ data, source, origin }) => {
    if (data.bareCall) source?.postMessage({ bareAnswer: data.bareCall, data: data.data }, { targetOrigin: origin });
  });
  (globalThis as BenchWindow).orvaliaWidget.utils.remote_function.register('bench_echo', data => data);
}

async function measureRounds({ rounds, calls }: { rounds: number; calls: number }): Promise<{ bare: number; ours: number }[]> {
  const frame = document.querySelector('iframe')!;
  const { origin } = new URL(frame.src);
  let lastId = 0;
  const bareCall = (value: number) =>
    new Promise(resolve => {
      // Counts from 1, because the frame ignores a message whose `bareCall` is falsy, as 0 would
      // be.
      const id = ++lastId;
      // Other messages reach this listener too, so it waits for its own number and then removes
      // itself. Left in place, listeners would pile up and slow the later calls.
      const receive = ({ data }: MessageEvent) => {
        if (data.bareAnswer !== id) return;
        removeEventListener('message', receive);
        resolve(data.data);
      };
      addEventListener('message', receive);
      frame.contentWindow!.postMessage({ bareCall: id, data: value }, origin);
    });
  const { remote_function } = (globalThis as BenchWindow).orvaliaWidget.utils;

  const time = async (call: (value: number) => Promise<unknown>) => {
    const start = performance.now();
    // Each call waits for the answer to the one before, so this times round trips, not how many
    // can be under way at once.
    for (let value = 0; value < calls; value++) await call(value);
    return performance.now() - start;
  };
  const times: { bare: number; ours: number }[] = [];
  for (let round = 0; round < rounds; round++) {
    // The properties are evaluated in order: the bare calls have all been answered before ours
    // begin.
    times.push({ bare: await time(bareCall), ours: await time(value => remote_function.call('bench_echo', value)) });
  }
  return times;
}

async function measureGrowth(page: Page, name: string): Promise<string> {
  const devTools = await page.context().newCDPSession(page);
  const usedHeap = async () => {
    // Collecting first leaves out garbage, so the difference shows what is still held.
    await devTools.send('HeapProfiler.collectGarbage');
    return (await devTools.send('Runtime.getHeapUsage')).usedSize;
  };
  // Read anew for each run, so what the echo run left behind doesn't count against the run that
  // nobody answers.
  const before = await usedHeap();
  await page.evaluate(callMany, { name, count: CALLS_FOR_HEAP });
  return `${((await usedHeap()) / 1e6 - before / 1e6).toFixed(1)} MB`;
}

async function callMany({ name, count }: { name: string; count: number }): Promise<void> {
  const { remote_function } = (globalThis as BenchWindow).orvaliaWidget.utils;
  // Calls aren't awaited one by one. Every 500th step waits for an echo, which is answered even
  // when `name` has no handler. The last step, 100,000, is such a step too, so the loop ends on an
  // answered call.
  for (let call = 1; call <= count; call++) {
    void remote_function.call(name, { call });
    // Lets the messages through, as a page would.
    if (call % 500 === 0) await remote_function.call('bench_echo');
  }
}
