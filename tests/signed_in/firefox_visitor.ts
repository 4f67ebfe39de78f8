/*
 * Runs Firefox through Puppeteer on a profile directory that a restart uses again. Pressing,
 * entering and reading all rest on one search, which goes through the frames of the tab again and
 * again until one holds a displayed, enabled element that fits. A caller therefore never says in
 * which frame something is.
 */
import { expect } from '@playwright/test';
import { mkdir } from 'node:fs/promises';
import puppeteer, { type Browser, type ElementHandle, type Frame, type Page } from 'puppeteer-core';
import { findFirefox } from '../../tools/firefox.ts';
import { type Visitor } from './visitor.ts';

/**
 * The last interval repeats, so the page is looked at every 50 ms for up to 30 seconds.
 */
const PATIENCE = { timeout: 30_000, intervals: [50] };

/** Firefox as a shopper has it, who sees no difference between a page and the frames in it. Playwright steers only newer ones than Debian's. */
export class FirefoxVisitor implements Visitor {
  readonly #profile: string;
  #browser!: Browser;
  #page!: Page;

  private constructor(profile: string) {
    this.#profile = profile;
  }

  static async arrive(profile: string): Promise<FirefoxVisitor> {
    await mkdir(profile, { recursive: true });
    const visitor = new FirefoxVisitor(profile);
    await visitor.#start();
    return visitor;
  }

  async #start(): Promise<void> {
    this.#browser = await puppeteer.launch({
      browser: 'firefox',
      executablePath: findFirefox(),
      userDataDir: this.#profile,
      // Root may not start it in the home of somebody else.
      env: { ...process.env, HOME: this.#profile },
      acceptInsecureCerts: true,
      defaultViewport: { width: 1280, height: 800 },
    });
    this.#page = await this.#browser.newPage();
  }

  async open(address: string): Promise<void> {
    await this.#page.goto(address);
  }

  async press(text: string): Promise<void> {
    // Upper and lower case count here, and an aria-label serves as well as the text.
    const button = await this.#find('button, [role=button]', text);
    await button.asLocator().click();
  }

  async enter(field: 'email' | 'password', text: string): Promise<void> {
    const input = await this.#find(`input[type=${field}]:not([aria-hidden])`);
    await input.type(text);
    await input.press('Enter');
  }

  async read(text: string): Promise<void> {
    await this.#find('body', text);
  }

  async restart(): Promise<void> {
    await this.#browser.close();
    await this.#start();
  }

  async leave(): Promise<void> {
    await this.#browser.close();
  }

  /**
   * Every text includes the empty one, so without a text the selector alone decides.
   */
  async #find(selector: string, text = ''): Promise<ElementHandle> {
    let found: ElementHandle | undefined;
    const look = async () => {
      // Once something is found, "??=" searches no further frame. A frame that goes away during
      // the search counts as holding nothing, and the next round looks again.
      for (const frame of this.#page.frames()) found ??= await findIn(frame, selector, text).catch(() => undefined); // it may be leaving
      return Boolean(found);
    };
    await expect.poll(look, { ...PATIENCE, message: `${selector} with "${text}" in Firefox` }).toBe(true);
    return found!;
  }
}

/**
 * The outermost page has no parent and is always searched. A frame within it counts only while its
 * element is in view.
 */
async function findIn(frame: Frame, selector: string, text: string): Promise<ElementHandle | undefined> {
  // A closed panel waits beside the window.
  if (frame.parentFrame() && !(await (await frame.frameElement())?.isIntersectingViewport())) return undefined;
  // This gives a handle even when nothing fits; asElement() then answers null, which becomes
  // undefined below. An offsetWidth of 0 marks an element that is not displayed.
  const found = await frame.evaluateHandle(
    (selector, text) =>
      [...document.querySelectorAll<HTMLElement>(selector)].find(
        element => (element.innerText.includes(text) || element.ariaLabel?.includes(text)) && element.offsetWidth && !element.matches(':disabled'),
      ),
    selector,
    text,
  );
  return (found.asElement() as ElementHandle | null) ?? undefined;
}
