/**
 * A style sheet in a text may not ask the page around it: whether a label there begins with this house number, for example. So a
 * badge asks whatever comes to mind, and the page around changes. In another engine the same selector may mean something else.
 *
 *     SEED=7 npx playwright test -c tests asking_styles     other selectors
 */
import { createServer } from 'node:http';
import { type AddressInfo } from 'node:net';
import { text } from 'node:stream/consumers';
import fc from 'fast-check';
import { findFirefox, NO_FIREFOX } from '../../tools/firefox.ts';
import { findWebKit, NO_WEBKIT } from '../../tools/webkit.ts';
import { expect, test } from '../rig.ts';
import { ChromiumVisitor } from '../signed_in/chromium_visitor.ts';
import { FirefoxVisitor } from '../signed_in/firefox_visitor.ts';
import { WebKitVisitor } from '../signed_in/webkit_visitor.ts';

/** What is true of the page only once it has changed. */
const CHANGED = 'html:has([aria-label^="225 "])';
/**
 * Selectors that start to match once changeAround has run. The replace calls close as many
 * brackets as were opened: ':not(:not(' leaves '((' and so ends in '))'. The last two need no
 * house number: one waits for a label placed before an ancestor, the other for the language of the
 * root element.
 */
const WAYS_AROUND = [
  `${CHANGED} :scope b`,
  `${CHANGED} & b`,
  ...[':is(', ':where(', ':not(:not(', ':nth-child(n of '].map(open => `b${open}${CHANGED} *${open.replace(/[^(]/g, '').replaceAll('(', ')')}`),
  `:scope:is(${CHANGED} *)`,
  'b:is(label ~ * *)',
  'b:lang(de)',
];

/**
 * Builds selectors recursively, by joining two with a combinator or wrapping one in a function.
 * The replace adds a bracket after a name that ends in a letter: ':is' becomes ':is(', while
 * ':nth-child(n of ' ends in a space and stays. A rule that the browser can't parse is dropped,
 * reads empty before and after, and does no harm to the result.
 */
const { selector: SELECTOR } = fc.letrec<{ selector: string }>(tie => ({
  selector: fc.oneof(
    { maxDepth: 5, depthSize: 'large' },
    fc.constantFrom(...['b', 'i', '*', 'html', 'label', '.x', ':scope', '&', ':root', ':only-child', ':empty', '[lang]', '[aria-label^="225 "]', '/**/\\62 ']),
    fc.tuple(tie('selector'), fc.constantFrom('', ' ', ' > ', ' ~ ', ' + ', ', '), tie('selector')).map(parts => parts.join('')),
    fc
      .tuple(fc.constantFrom(':is', ':where', ':not', ':has', ':nth-child(n of '), tie('selector'))
      .map(([name, inner]) => `${name.replace(/\w$/, '$&(')}${inner})`),
  ),
}));

interface Findings {
  /** Selectors by which the text was styled, so that the rest of the test says something. */
  counted: number;
  /**
   * Selectors whose result changed although the text itself stayed the same. One entry is enough
   * to fail the test.
   */
  learnt: string[];
}

/** Runs in the page. */
async function changeAround(selectors: string[]): Promise<void> {
  // Each selector sets a property of its own, so its result can be read by index. Custom
  // properties inherit, so a rule that reached an element around the text would show in the text
  // as well.
  const rules = selectors.map((selector, index) => `${selector} { --asked-${index}: 1 }`);
  // The same selectors once more as nested rules, where & and a leading combinator refer to the
  // outer selector instead of the scope.
  const nested = selectors.map((selector, index) => `b, .x i { ${selector} { --asked-${index}: 1 } }`);
  const badges = [rules, nested].map(sheet => ({ badge_html: `<style>${sheet.join('\n')}</style><b class="x">New <i>in</i></b><b><i class="x"></i></b>` }));
  Object.assign(document.querySelector('main')!.firstElementChild!, { productOption: { product_badges: badges } });
  // The badges are rendered some time after the property is set; reading earlier would find no
  // elements to ask about.
  while (document.querySelectorAll('main style').length < badges.length) await new Promise(requestAnimationFrame);

  // The elements are picked before the change, so the b and i added later aren't among them.
  // Computed styles are live, so the second readAll sees new values through the same objects.
  const styles = Array.from(document.querySelectorAll('main b, main i'), element => getComputedStyle(element));
  const readAll = () => selectors.map((_, index) => styles.map(style => style.getPropertyValue(`--asked-${index}`)).join());
  const before = readAll();
  Object.assign(document.documentElement, { lang: 'de', className: 'x' });
  // querySelectorAll returns a fixed list, so the labels inserted in the loop aren't visited
  // themselves.
  for (const place of document.querySelectorAll('main, main > *')) {
    place.classList.add('x');
    place.insertAdjacentHTML('beforebegin', '<label class="x" aria-label="225 Sands St"><b><i></i></b></label>');
    place.insertAdjacentHTML('afterend', '<b class="x"><i aria-label="225 Sands St"></i></b>');
  }
  const after = readAll();
  const findings: Findings = {
    counted: before.filter(found => found.includes('1')).length,
    learnt: selectors.filter((_, index) => before[index] !== after[index]),
  };
  // The findings go back to the server that served the page, where the test waits for them.
  await fetch('/', { method: 'POST', body: JSON.stringify(findings) });
}

for (const [browser, { arrive, missing }] of Object.entries({
  Chromium: { arrive: (profile: string) => ChromiumVisitor.arrive(profile, { blocksOtherSites: false }), missing: undefined },
  Firefox: { arrive: (profile: string) => FirefoxVisitor.arrive(profile), missing: findFirefox() ? undefined : NO_FIREFOX },
  WebKit: { arrive: () => WebKitVisitor.arrive(), missing: findWebKit() ? undefined : NO_WEBKIT },
})) {
  test(`in ${browser} a text's style sheet learns nothing of the page around it`, async ({ shop }, { outputDir }) => {
    test.skip(!!missing, missing);
    // Without SEED the seed is 1, so each run tries the same 1000 selectors after the fixed ones.
    const selectors = [...WAYS_AROUND, ...fc.sample(SELECTOR, { seed: Number(process.env['SEED'] ?? 1), numRuns: 1000 })];
    // The function travels as its source text, so it may use nothing from this module except what
    // is passed as an argument.
    const page = `<!doctype html><main><ov-elements.product-badges></ov-elements.product-badges></main>
      <script src="${shop.widgetHost}/orvalia-elements.js"></script><script>(${String(changeAround)})(${JSON.stringify(selectors)})</script>`;
    const found = Promise.withResolvers<Findings>();
    const site = createServer((request, response) => {
      if (request.method === 'POST') void text(request).then(body => found.resolve(JSON.parse(body) as Findings));
      response.setHeader('content-type', 'text/html').end(page);
    }).listen(0, '127.0.0.1');
    // Port 0 lets the system choose a free port, which can be read from address() only once the
    // server listens.
    await new Promise(resolve => site.once('listening', resolve));
    const visitor = await arrive(outputDir);
    try {
      await visitor.open(`http://127.0.0.1:${(site.address() as AddressInfo).port}/`);
      const { counted, learnt } = await found.promise;
      expect(learnt).toEqual([]);
      // If no sheet had been applied, before and after would be equally empty and the check above
      // would pass without meaning anything.
      expect(counted).toBeGreaterThan(50);
    } finally {
      await visitor.leave();
      site.close();
    }
  });
}
