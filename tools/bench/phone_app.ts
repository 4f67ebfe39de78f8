import { median, type Benchmark } from './measure.ts';
import { timePoorPage } from './poor_line.ts';

const ROUNDS = 3;
const WANTED = '.ov-product-wrapper';
/** Both show banners before bottles, which are drawn where they are in sight. */
const viewport = { width: 390, height: 2400 };

/** The app's first products on a slow phone and a poor line, beside those of a merchant's site. */
export const benchPhoneApp: Benchmark = async (browser, { site, widgets }) => {
  const times: Record<'site' | 'app', number[]> = { site: [], app: [] };
  for (let round = 0; round < ROUNDS; round++) {
    times.site.push((await timePoorPage(browser, site, WANTED, { viewport })).live);
    times.app.push((await timePoorPage(browser, `${widgets}/store_mobile.html?app-id=demo.single`, WANTED, { viewport })).live);
  }
  const [onSite, inApp] = [median(times.site), median(times.app)];
  return [
    { name: "The site's front page", value: `live after ${onSite.toFixed(0)} ms (median of ${ROUNDS})` },
    { name: 'The app (at most as long)', value: `live after ${inApp.toFixed(0)} ms, ${(inApp / onSite).toFixed(1)} times as long` },
  ];
};
