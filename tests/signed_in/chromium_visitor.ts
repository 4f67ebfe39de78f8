/*
 * Runs Chromium through Playwright on a profile directory that outlives the browser. The
 * preferences are written before the first launch, because the browser reads them as it starts.
 * The steps go to the first tab, and a restart launches again on the same directory, so only what
 * was kept on disk comes back. Each start replaces the page, so one held from before a restart is
 * of no more use.
 */
import { chromium, expect, type BrowserContext, type Page } from '@playwright/test';
import { mkdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { requireChromium } from '../../tools/chromium.ts';
import { type Visitor } from './visitor.ts';

/** Chromium as a shopper has it, with a profile on disk. */
export class ChromiumVisitor implements Visitor {
  readonly #profile: string;
  #context!: BrowserContext;
  page!: Page;

  private constructor(profile: string) {
    this.#profile = profile;
  }

  static async arrive(profile: string, { blocksOtherSites }: { blocksOtherSites: boolean }): Promise<ChromiumVisitor> {
    await mkdir(join(profile, 'Default'), { recursive: true });
    // What "Block third-party cookies" in the browser's settings writes.
    const preferences = { profile: { block_third_party_cookies: blocksOtherSites, cookie_controls_mode: blocksOtherSites ? 1 : 0 } };
    await writeFile(join(profile, 'Default', 'Preferences'), JSON.stringify(preferences));
    const visitor = new ChromiumVisitor(profile);
    await visitor.#start();
    return visitor;
  }

  async #start(): Promise<void> {
    this.#context = await chromium.launchPersistentContext(this.#profile, { executablePath: requireChromium(), ignoreHTTPSErrors: true });
    this.#context.setDefaultTimeout(30_000);
    // A persistent context opens with a tab of its own.
    this.page = this.#context.pages()[0]!;
  }

  async open(address: string): Promise<void> {
    await this.page.goto(address);
  }

  async press(text: string): Promise<void> {
    // Playwright compares this text without regard to case, so "Add To Cart" also finds "Add to
    // Cart".
    await this.page.locator('button:visible', { hasText: text }).first().click();
  }

  async enter(field: 'email' | 'password', text: string): Promise<void> {
    await this.page.locator(`input[type=${field}]`).fill(text);
    // The field may be gone before the key is up again.
    await this.page.keyboard.press('Enter');
  }

  async read(text: string): Promise<void> {
    // Expectations do not follow the context's default timeout, so it is given again. The inner
    // text leaves out what is not displayed.
    await expect(this.page.locator('body')).toContainText(text, { useInnerText: true, timeout: 30_000 });
  }

  async restart(): Promise<void> {
    await this.#context.close();
    await this.#start();
  }

  async leave(): Promise<void> {
    await this.#context.close();
  }
}
