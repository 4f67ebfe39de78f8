/*
 * Starts a WebDriver program, on a virtual screen where one is needed, and steers WebKit by
 * sending it commands over HTTP. Arriving finds a port, waits until the driver answers and opens a
 * session; the later commands go to the path of that session. Steps that have to wait for the page
 * run a script in it until it answers true. Leaving ends the session first, then the driver and
 * the screen.
 */
import { expect } from '@playwright/test';
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { createServer, type AddressInfo } from 'node:net';
import { endWithUs } from '../../tools/end_with_us.ts';
import { findWebKit } from '../../tools/webkit.ts';
import { type Visitor } from './visitor.ts';

interface Cookie {
  name: string;
  value: string;
  expiry?: number;
}

/**
 * The WebDriver standard gives keys without a character a code of their own; this is Enter.
 */
const ENTER = '\uE007';
const PATIENCE = { timeout: 30_000, intervals: [50] };

/** Safari's engine, steered by the commands of the WebDriver standard. */
export class WebKitVisitor implements Visitor {
  readonly #driver: string;
  readonly #stop: () => void;
  /**
   * Empty until the first start, and replaced by every restart.
   */
  #session = '';

  private constructor(driver: string, stop: () => void) {
    this.#driver = driver;
    this.#stop = stop;
  }

  static async arrive(): Promise<WebKitVisitor> {
    // Whoever calls this must have made sure that WebKit is there, as the test does by skipping.
    const { driver, screen } = findWebKit()!;
    const display = screen ? await startScreen(screen) : undefined;
    const environment = display ? { ...process.env, DISPLAY: display.name } : process.env;
    // Each attempt takes a new port and a new driver, while the screen is shared by all of them.
    for (let attempt = 1; attempt <= 5; attempt++) {
      const port = await findPort();
      const server = endWithUs(spawn(driver, [`--port=${port}`], { env: environment, stdio: 'ignore' }));
      const visitor = new WebKitVisitor(`http://127.0.0.1:${port}`, () => {
        server.kill();
        display?.stop();
      });
      const ended = once(server, 'exit').then(() => false);
      // The driver ends at once when another program has taken the port meanwhile.
      if (!(await Promise.race([visitor.#answers(), ended]))) continue;
      await visitor.#start();
      return visitor;
    }
    throw new Error(`${driver} ends as soon as it starts.`);
  }

  async #answers(): Promise<boolean> {
    // Until the driver listens, the request itself fails, and toPass tries again after each
    // failure.
    await expect(() => this.#call('GET', '/status')).toPass(PATIENCE);
    return true;
  }

  async #start(): Promise<void> {
    const capabilities = { alwaysMatch: { acceptInsecureCerts: true } };
    const { sessionId } = await this.#call<{ sessionId: string }>('POST', '/session', { capabilities });
    this.#session = `/session/${sessionId}`;
  }

  async open(address: string): Promise<void> {
    await this.#call('POST', `${this.#session}/url`, { url: address });
  }

  async press(text: string): Promise<void> {
    // Finding and clicking happen in one script. It answers false while there is no such button
    // and true right after the click, so the repetition never clicks twice.
    await this.#perform(
      `
      const button = [...document.querySelectorAll('button')].find(({ innerText, offsetWidth, disabled }) => innerText.includes(argument) && offsetWidth && !disabled);
      button?.click();
      return !!button;`,
      text,
    );
  }

  async enter(field: 'email' | 'password', text: string): Promise<void> {
    // Others, which nobody sees, are there for password managers.
    const selector = `input[type=${field}]:not([aria-hidden])`;
    // The command below looks only once and fails if nothing is there, so the wait comes first.
    await this.#perform('return !!document.querySelector(argument)?.offsetWidth', selector);
    const found = await this.#call<Record<string, string>>('POST', `${this.#session}/element`, { using: 'css selector', value: selector });
    // The standard answers with an object whose one key is a fixed identifier and whose value is
    // the element's id. Taking the first value spares us that key.
    await this.#call('POST', `${this.#session}/element/${Object.values(found)[0]}/value`, { text: text + ENTER });
  }

  async read(text: string): Promise<void> {
    await this.#perform('return document.body.innerText.includes(argument)', text);
  }

  /** Steered from outside, the engine writes nothing to disk. So we carry over what it would: the cookies that have an end. */
  async restart(): Promise<void> {
    // Asked before the session ends, because a cookie can be set only for the page that is open;
    // the new session must first go back there.
    const address = await this.#call<string>('GET', `${this.#session}/url`);
    const cookies = await this.#call<Cookie[]>('GET', `${this.#session}/cookie`);
    await this.#call('DELETE', this.#session);
    await this.#start();
    await this.open(address);
    // A cookie without an expiry lasts only as long as the browser, so it is dropped here too. The
    // page was loaded before these were set, so they first count for the next request.
    for (const cookie of cookies.filter(({ expiry }) => expiry)) await this.#call('POST', `${this.#session}/cookie`, { cookie });
  }

  async leave(): Promise<void> {
    // The session may already be gone; the driver and the screen must be stopped all the same.
    await this.#call('DELETE', this.#session).catch(() => undefined);
    this.#stop();
  }

  /** Runs the script until it answers true. */
  async #perform(script: string, argument: string): Promise<void> {
    // A script that fails, for instance while the page is changing, counts as "not yet" and runs
    // again.
    const run = () =>
      this.#call('POST', `${this.#session}/execute/sync`, { script: `const [argument] = arguments; ${script}`, args: [argument] }).catch(() => false);
    await expect.poll(run, { ...PATIENCE, message: `"${argument}" in WebKit` }).toBe(true);
  }

  async #call<Value>(method: string, path: string, body?: object): Promise<Value> {
    const answer = await fetch(this.#driver + path, { method, body: body && JSON.stringify(body) });
    const { value } = (await answer.json()) as { value: Value & { error?: string; message?: string } };
    // The driver reports errors inside "value". Commands with nothing to tell answer null there,
    // hence the "?.".
    if (value?.error) throw new Error(`${value.error}: ${value.message}`);
    return value;
  }
}

/**
 * Port 0 lets the system choose a free one. It is released again before the driver takes it, and
 * arrive() tries anew if another program was faster.
 */
async function findPort(): Promise<number> {
  const server = createServer().listen(0, '127.0.0.1');
  await once(server, 'listening');
  const { port } = server.address() as AddressInfo;
  server.close();
  return port;
}

/** Takes a free display and tells its number. */
async function startScreen(program: string): Promise<{ name: string; stop: () => void }> {
  // With -displayfd the screen picks a free display and writes its number to output 1 once it is
  // ready, so the first data also ends the wait. "99" and a line break become ":99".
  const screen = endWithUs(spawn(program, ['-displayfd', '1', '-screen', '0', '1280x800x24', '-nolisten', 'tcp'], { stdio: ['ignore', 'pipe', 'ignore'] }));
  const [number] = (await once(screen.stdout, 'data')) as [Buffer];
  return { name: `:${number.toString().trim()}`, stop: () => screen.kill() };
}
