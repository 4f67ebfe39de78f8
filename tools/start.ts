/**
 * Builds, starts the stand-in API, the widget host and the demo merchant's site, and rebuilds on change.
 *
 *   npm start
 *   npm start -- --api 3002 --widgets 9004 --site 8081
 *   npm start -- --host 0.0.0.0    for other machines as well, through a tunnel for example
 *   npm start -- --https           as merchants run it: the shop is another site than the API and passes calls on to it
 */
import { parseArgs } from 'node:util';
import { startServers } from '../dev/start_servers.ts';
import { build } from './build.ts';

const { values } = parseArgs({
  options: {
    api: { type: 'string', default: '3001' },
    widgets: { type: 'string', default: '9003' },
    site: { type: 'string', default: '8080' },
    chat: { type: 'string', default: '8443' },
    host: { type: 'string' },
    https: { type: 'boolean', default: false },
  },
});

try {
  const [api, widgets, site, chat] = [values.api, values.widgets, values.site, values.chat].map(Number) as [number, number, number, number];
  const servers = await startServers({ api, widgets, site, chat }, { https: values.https, host: values.host, isBuilding: true });
  const [shop, cornerShop, oneLineShop, portfolio] = [servers.site, servers.cornerShop, servers.oneLineShop, servers.portfolio].map(({ url }) =>
    values.https ? url.replace('localhost', '127.0.0.1') : url,
  );
  console.log('Building …');
  await build({ development: true, watch: true });
  console.log(`
  Demo shop     ${shop}      <- open this
  Second site   ${cornerShop}      without pages for sign-in, account, cart and checkout: they open in panels
  One line      ${oneLineShop}      an empty page that is a whole shop; at /inline without a frame
  Portfolio     ${portfolio}      the same for a distributor
  Phone app     ${servers.widgets.url}/store_mobile.html?app-id=demo.single
                ${servers.widgets.url}/store_mobile.html?app-id=demo.chain      of a chain
  Store's chat  ${servers.api.url}/store-chat      where the store answers its shoppers

  Account       your own, or shopper@example.com with wine1234; on ${shop}/wholesale owner@example.com
  Address       your own; the stores deliver in New York and ship to every state but Utah
  Card          4111 1111 1111 1111 with any date to come and any code
  Coupons       WELCOME10 takes $10 off $50, CHEERS5 takes 5 % off
  Gift cards    VINE-2500 and VINE-5000, once each

  Codes and mails that the shop sends are shown here, also those of gift cards that you buy. Changed files are
  built again by themselves; Ctrl+C stops. Pages of your own find the widget host at ${servers.widgets.url}
  and the API at ${servers.api.url}.
${values.https ? `\n  Your browser doesn't know our certificate. Open the widget host first and let it pass there, too.\n` : ''}`);
} catch (error) {
  console.error(error instanceof Error ? error.message : error);
  process.exit(1);
}
