import { readFile, rm, writeFile } from 'node:fs/promises';
import { fileURLToPath } from 'node:url';
import { API_KEY, median, timePage, type Benchmark, type Urls } from './measure.ts';

const ROUNDS = 15;
const MERCHANT = '100';
const dist = (file: string) => fileURLToPath(new URL(`../../dist/${file}`, import.meta.url));

/** Tells the page around as soon as a club stands in the frame. */
const WATCH = `<script>
  new MutationObserver((_, observer) => {
    if (!document.body?.innerText.includes('The Explorer')) return;
    observer.disconnect();
    requestAnimationFrame(() => parent.postMessage('drawn', '*'));
  }).observe(document.documentElement, { childList: true, subtree: true });
</script>`;

/**
 * From the click that opens a panel to the first thing in it, on a page where the platform is ready: the framed clubs
 * against a frame of the widget host that fetches the same answer and sets its markup.
 */
export const benchFramedPage: Benchmark = async (browser, urls) => {
  const clubs = await readFile(dist('wine_club.html'), 'utf8');
  await writeFile(dist('wine_club.html'), clubs.replace('<head>', `<head>${WATCH}`));
  await writeFile(dist('bare_clubs.html'), bareFrame(urls));
  try {
    const rounds: { bare: number; framed: number }[] = [];
    for (let round = 0; round < ROUNDS; round++) {
      rounds.push({
        bare: await timeFrame(browser, urls, `bare_clubs.html`),
        framed: await timeFrame(browser, urls, `wine_club.html#/widget/${MERCHANT}/wine_clubs`),
      });
    }
    const [bare, framed] = [median(rounds.map(round => round.bare)), median(rounds.map(round => round.framed))];
    return [
      { name: 'Bare frame of the widget host that fetches the clubs and sets their markup', value: `${bare.toFixed(0)} ms (median of ${ROUNDS})` },
      { name: 'The framed clubs (at most 2 times)', value: `${framed.toFixed(0)} ms, ${(framed / bare).toFixed(2)} times as long` },
    ];
  } finally {
    await writeFile(dist('wine_club.html'), clubs);
    await rm(dist('bare_clubs.html'));
  }
};

async function timeFrame(browser: Parameters<Benchmark>[0], { widgets }: Urls, page: string): Promise<number> {
  const { opened, drawn } = await timePage(
    browser,
    `<script>
      onmessage = ({ data }) => data === 'drawn' && report('drawn');
      orvaliaWidgetLoaderConfig = { apiKey: '${API_KEY}' };
      function orvaliaWidgetInit() {
        orvaliaWidget.init({ api_key: '${API_KEY}' }, () => setTimeout(() => {
          report('opened');
          orvaliaWidget.Iframe('clubs').inject(document.body, '${widgets}/${page}', true);
        }, 500));
      }
    </script><script async src="${widgets}/orvalia-widget-bundle.min.js"></script>`,
    ['opened', 'drawn'],
  );
  return drawn - opened;
}

function bareFrame({ api }: Urls): string {
  return `<!doctype html><head>${WATCH}</head><body><div id="clubs"></div>
    <script>
      fetch('${api}/api/v1/wine_clubs/${MERCHANT}.json?api_key=${API_KEY}', { credentials: 'include' })
        .then(response => response.json())
        .then(({ data }) => {
          document.getElementById('clubs').innerHTML = data.map(club => '<h2>' + (club.plan_name ?? club.name) + '</h2><button>Subscribe Now</button>').join('');
        });
    </script></body>`;
}
