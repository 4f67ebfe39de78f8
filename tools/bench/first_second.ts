import { API_KEY, FRAME_OF_ANOTHER_SITE, median, SEARCH, timePage, type Benchmark, type Urls } from './measure.ts';

const ROUNDS = 15;
const PRODUCT = '1003';
const MERCHANT = '101';

/**
 * A shop's page from the start of the navigation, with an empty cache, against the least that could do the same: a page
 * that fetches the product and sets its markup, and one with a frame of another site that says a word. All in turns, so
 * that they meet the same machine.
 */
export const benchFirstSecond: Benchmark = async (browser, urls) => {
  const rounds: Record<'bareProduct' | 'bareFrame' | 'bareFrameBeside' | 'product' | 'ready' | 'blockedProduct' | 'readyAlone', number>[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    rounds.push({
      ...(await timePage(browser, barePage(urls), ['bareProduct'])),
      ...(await timePage(browser, `<script>onmessage = () => report('bareFrame');</script>${FRAME_OF_ANOTHER_SITE}`, ['bareFrame'])),
      ...(await timePage(browser, `<script>onmessage = () => report('bareFrameBeside');</script>${FRAME_OF_ANOTHER_SITE}${barePage(urls)}`, [
        'bareFrameBeside',
      ])),
      ...(await timePage(browser, shopPage(urls, 'product', 'async'), ['product', 'ready'])),
      ...(await timePage(browser, shopPage(urls, 'blockedProduct', ''), ['blockedProduct'])),
      ...(await timePage(browser, `${whenReady('readyAlone')}<script src="${urls.widgets}/orvalia-widget.min.js"></script>`, ['readyAlone'])),
    });
  }
  const middle = (name: keyof (typeof rounds)[number]) => median(rounds.map(round => round[name]));
  const against = (name: keyof (typeof rounds)[number], floor: number) => `${middle(name).toFixed(0)} ms, ${(middle(name) / floor).toFixed(2)} times as long`;
  return [
    { name: 'Bare page that fetches a product and sets its markup', value: `${middle('bareProduct').toFixed(0)} ms (median of ${ROUNDS})` },
    { name: '<ov-elements.product> (at most 2 times)', value: against('product', middle('bareProduct')) },
    { name: 'The same with scripts that the page waits for', value: against('blockedProduct', middle('bareProduct')) },
    { name: 'Bare frame of another site that says a word', value: `${middle('bareFrame').toFixed(0)} ms` },
    { name: 'The same frame beside the bare product', value: against('bareFrameBeside', middle('bareFrame')) },
    // A page that fetches the same two files, draws the product and adds a bare frame takes as long.
    { name: 'OV_orvaliaWidgetReady beside the product (at most 2 times)', value: against('ready', middle('bareFrame')) },
    { name: 'OV_orvaliaWidgetReady of the small script alone (at most 1.4 times)', value: against('readyAlone', middle('bareFrame')) },
  ];
};

/** Notes when a price and a button have been drawn. */
const whenDrawn = (name: string) => `<script>
  new MutationObserver((_, observer) => {
    if (!document.querySelector('b') || !document.querySelector('button')) return;
    observer.disconnect();
    requestAnimationFrame(() => report('${name}'));
  }).observe(document.documentElement, { childList: true, subtree: true });
</script>`;

/** Notes the ready event of a page that starts the platform as the README says. */
const whenReady = (name: string) => `<script>
  addEventListener('OV_orvaliaWidgetReady', () => report('${name}'));
  orvaliaWidgetLoaderConfig = { apiKey: '${API_KEY}' };
  function orvaliaWidgetInit() { orvaliaWidget.init({ api_key: '${API_KEY}' }); }
</script>`;

export function barePage({ api }: Urls): string {
  return `${whenDrawn('bareProduct')}<div id="product"></div>
    <script>
      fetch('${api}/api/v1/products/search.json?ids[]=${PRODUCT}&${SEARCH}', { credentials: 'include' })
        .then(response => response.json())
        .then(({ data: { products: [{ name, images, merchants }] } }) => {
          document.getElementById('product').innerHTML =
            '<img alt="" src="' + images.primary.large + '"><b>$' + merchants[0].product_options[0].price + '</b><p>' + name + '</p><button>Add to Cart</button>';
        });
    </script>`;
}

function shopPage({ widgets }: Urls, name: string, loading: 'async' | ''): string {
  return `${whenDrawn(name)}${whenReady('ready')}
    <script ${loading} src="${widgets}/orvalia-elements.js"></script><script ${loading} src="${widgets}/orvalia-widget-bundle.min.js"></script>
    <ov-elements.product product-id="${PRODUCT}" merchant-id="${MERCHANT}"></ov-elements.product>`;
}
