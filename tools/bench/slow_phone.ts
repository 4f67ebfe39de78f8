import { createServer, request as ask, type IncomingMessage, type ServerResponse } from 'node:http';
import { connect } from 'node:net';
import { setTimeout as wait } from 'node:timers/promises';
import type { Browser, BrowserContext, CDPSession, Cookie } from 'playwright-core';
import { listen, type RunningServer } from '../../dev/static_server.ts';

/** One bar of signal: 1.6 Mbit/s, 150 ms a way. */
const BYTES_PER_MS = 200;
const LATENCY_MS = 150;
const PIECE_BYTES = 4096;
/** How many times slower than the processor of this machine. */
export const SLOWER = 4;

export interface Visit {
  viewport?: { width: number; height: number };
  /** The cookies and stored texts of somebody who has been here before. */
  stored?: Awaited<ReturnType<BrowserContext['storageState']>>;
  /** Whose answers cross the line; everything else is at hand. */
  server?: string;
  /** Runs in every window before its own scripts. */
  prepare?: string;
}

export interface PhonePage {
  evaluate<Value>(expression: string): Promise<Value>;
}

/**
 * Opens a page on a phone with a processor four times slower, on a poor line, with an empty cache. No developer tools watch it: for each
 * request they note the line of code that made it, for which the browser reads large scripts once more.
 */
export async function onSlowPhone<Result>(
  browser: Browser,
  address: string,
  { viewport = { width: 390, height: 844 }, stored, server = '', prepare = '' }: Visit,
  measure: (page: PhonePage) => Promise<Result>,
): Promise<Result> {
  const line = await startLine(server);
  const devTools = await browser.newBrowserCDPSession();
  const { browserContextId } = await devTools.send('Target.createBrowserContext', { proxyServer: line.url, proxyBypassList: '<-loopback>' });
  try {
    if (stored) await devTools.send('Storage.setCookies', { browserContextId, cookies: stored.cookies.map(readCookie) });
    const { targetId } = await devTools.send('Target.createTarget', { url: 'about:blank', browserContextId });
    const send = await attach(devTools, targetId);
    await send('Emulation.setDeviceMetricsOverride', { ...viewport, deviceScaleFactor: 1, mobile: false });
    await send('Emulation.setCPUThrottlingRate', { rate: SLOWER });
    await send('Page.enable');
    await send('Page.addScriptToEvaluateOnNewDocument', { source: `${bringStored(stored)};${prepare}` });
    await send('Page.navigate', { url: address });
    return await measure({
      async evaluate<Value>(expression: string) {
        const { result, exceptionDetails } = (await send('Runtime.evaluate', { expression, returnByValue: true })) as {
          result: { value: Value };
          exceptionDetails?: { exception?: { description?: string } };
        };
        if (exceptionDetails) throw new Error(exceptionDetails.exception?.description);
        return result.value;
      },
    });
  } finally {
    await devTools.send('Target.disposeBrowserContext', { browserContextId });
    await devTools.detach();
    await line.close();
  }
}

/** The driver tells the site that a cookie belongs to in another form than the browser takes it. Shop and API are one site here. */
const readCookie = ({ partitionKey, ...cookie }: Cookie) => ({
  ...cookie,
  ...(partitionKey && { partitionKey: { topLevelSite: partitionKey, hasCrossSiteAncestor: false } }),
});

const bringStored = (stored: Visit['stored']) => `
  for (const { origin, localStorage: items } of ${JSON.stringify(stored?.origins ?? [])})
    if (origin === location.origin) for (const { name, value } of items) localStorage.setItem(name, value);`;

/** Commands to a page that its driver doesn't know. */
async function attach(devTools: CDPSession, targetId: string): Promise<(method: string, params?: object) => Promise<unknown>> {
  const { sessionId } = await devTools.send('Target.attachToTarget', { targetId });
  const waiting = new Map<number, PromiseWithResolvers<unknown>>();
  devTools.on('Target.receivedMessageFromTarget', ({ message }) => {
    const { id, result, error } = JSON.parse(message) as { id: number; result?: unknown; error?: { message: string } };
    if (error) waiting.get(id)?.reject(new Error(error.message));
    else waiting.get(id)?.resolve(result);
  });
  return (method, params = {}) => {
    const id = waiting.size;
    const answer = Promise.withResolvers<unknown>();
    waiting.set(id, answer);
    void devTools.send('Target.sendMessageToTarget', { sessionId, message: JSON.stringify({ id, method, params }) });
    return answer.promise;
  };
}

/** A proxy through which all answers come as late and as slowly as on the line. Answers that come together share it. */
async function startLine(slowServer: string): Promise<RunningServer> {
  let isFreeAt = 0;
  const pass = async (request: IncomingMessage, response: ServerResponse) => {
    const isSlow = request.url!.startsWith(slowServer);
    const [answer] = await Promise.all([
      new Promise<IncomingMessage>((resolve, reject) => {
        const { method, headers } = request;
        request.pipe(ask(request.url!, { method, headers }, resolve).on('error', reject));
      }),
      isSlow && wait(LATENCY_MS),
    ]);
    response.writeHead(answer.statusCode!, answer.headers);
    for await (const data of answer as AsyncIterable<Buffer>) {
      for (let start = 0; start < data.length; start += PIECE_BYTES) {
        const piece = data.subarray(start, start + PIECE_BYTES);
        if (isSlow) {
          isFreeAt = Math.max(isFreeAt, performance.now()) + piece.length / BYTES_PER_MS;
          await wait(Math.max(0, isFreeAt - performance.now()));
        }
        response.write(piece);
      }
    }
    response.end();
  };
  const server = createServer((request, response) => void pass(request, response).catch(() => response.destroy()));
  server.on('connect', ({ url }, caller, head) => {
    const { hostname, port } = new URL(`http://${url}`);
    const answering = connect(Number(port), hostname, () => {
      caller.write('HTTP/1.1 200 Connected\r\n\r\n');
      answering.write(head);
      answering.pipe(caller).pipe(answering);
    });
    for (const socket of [answering, caller]) socket.on('error', () => [answering, caller].forEach(other => other.destroy()));
  });
  return listen(server, 0);
}
