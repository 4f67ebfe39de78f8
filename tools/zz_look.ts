import { chromium } from 'playwright-core';
const root = process.cwd();
const { startServers } = await import(root + '/dev/start_servers.ts');
const { requireChromium } = await import(root + '/tools/chromium.ts');
const servers = await startServers({ api: 0, widgets: 0, site: 0 });
const browser = await chromium.launch({ executablePath: requireChromium() });
const site = servers.site.url;
const context = await browser.newContext({ viewport: { width: 390, height: 844 } });
const page0 = await context.newPage();
await page0.goto(`${site}/product?product-id=1003`);
const saved = page0.waitForResponse(r => r.request().method() === 'POST' && r.url().includes('/cart/customer/'));
await page0.locator('.add-to-cart').first().click(); await saved; await page0.close();
const PAGES: [string, string, string[]][] = [
  ['product', '/product?product-id=1001', ['h1', '.ov-options-label', '.ov-option-tab', '.ov-stage', '.ov-picture-note', '.ov-price-row', '.ov-price-main', '.ov-quantity-button', '.add-to-cart']],
  ['shop', '/shop', ['.ov-crumbs', '.ov-crumb', '.ov-product-wrapper', '.ov-item-name', '.ov-item-price', '.ov-item-cart']],
  ['front', '/', ['.ov-container-title', '.ov-slider-frame', '.ov-node', '.ov-item-name', '.ov-item-price', '.ov-item-cart']],
  ['cart', '/cart', ['.ov-cart-title', '.ov-cart-links', '.ov-cart-links > *', '.ov-line', '.ov-line-name', '.ov-line-option', '.ov-quantity-button', '.ov-line-delete', '.ov-line-price', '.ov-cart-footer', '.ov-cart-amounts', '.ov-cart-checkout-button']],
];
await Promise.all(PAGES.map(async ([name, path, parts]) => {
  const page = await context.newPage();
  const late = Promise.withResolvers<void>();
  for (const file of ['widget_iframe.html', 'app/main.js']) await page.route(`${servers.widgets.url}/${file}`, async r => { await late.promise; await r.continue(); });
  const isLoaded = page.goto(site + path);
  const places = () => page.evaluate(s => s.map(sel => [...document.querySelectorAll(`main ${sel}`)].slice(0, 3).map(e => { const r = e.getBoundingClientRect(); return [r.x, r.y, r.width, r.height].map(n => Math.round(n * 10) / 10).join(' '); }).join(' | ')), parts);
  try { await page.locator('.ov-sketch').first().waitFor({ timeout: 25000 }); } catch { console.log(name, 'NO SKETCH'); }
  await page.waitForTimeout(1500);
  const before = await places(); await page.screenshot({ path: `/tmp/look_${name}_1.png` });
  late.resolve(); await isLoaded;
  await page.waitForFunction(() => !document.querySelector('.ov-sketch'), undefined, { timeout: 40000 }).catch(() => console.log(name, 'sketch stays'));
  await page.waitForTimeout(300);
  const first = await places();
  await page.waitForTimeout(2500);
  const after = await places(); await page.screenshot({ path: `/tmp/look_${name}_2.png` });
  console.log('==', name, '\n' + parts.map((p, i) => (before[i] === first[i] && first[i] === after[i] ? `  ok ${p}` : `  ${p}\n     ${before[i]}\n     ${first[i]}\n     ${after[i]}`)).join('\n'));
}));
await browser.close(); await servers.close(); process.exit(0);
