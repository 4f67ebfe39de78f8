import { startServers } from '../dev/start_servers.ts';

/** Runs once for all tests; their workers read the addresses from the environment. */
export default async function startOnce(): Promise<() => Promise<void>> {
  const servers = await startServers({ api: 0, widgets: 0, site: 0 }, { forTests: true });
  process.env['TEST_API'] = servers.api.url;
  process.env['TEST_WIDGETS'] = servers.widgets.url;
  process.env['TEST_SITE'] = servers.site.url;
  process.env['TEST_CORNER_SHOP'] = servers.cornerShop.url;
  process.env['TEST_ONE_LINE_SHOP'] = servers.oneLineShop.url;
  process.env['TEST_PORTFOLIO'] = servers.portfolio.url;
  return () => servers.close();
}
