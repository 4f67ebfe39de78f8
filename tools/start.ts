/**
 * Builds, starts the stand-in API, the widget host and the demo merchant's site, and rebuilds on change.
 *
 *   npm start
 *   npm start -- --api 3002 --widgets 9004 --site 8081
 */
import { parseArgs } from 'node:util';
import { startServers } from '../dev/start_servers.ts';
import { build } from './build.ts';

const { values } = parseArgs({
  options: {
    api: { type: 'string', default: '3001' },
    widgets: { type: 'string', default: '9003' },
    site: { type: 'string', default: '8080' },
  },
});

try {
  const servers = await startServers({ api: Number(values.api), widgets: Number(values.widgets), site: Number(values.site) });
  console.log('Building …');
  await build({ development: true, watch: true });
  console.log(`
  Demo shop     ${servers.site.url}      <- open this
  Widget host   ${servers.widgets.url}
  API           ${servers.api.url}

  Sign in with shopper@example.com and wine1234, on ${servers.site.url}/wholesale with owner@example.com. Codes and
  mails that the shop sends are shown here. Changed files are built again by themselves; Ctrl+C stops.
`);
} catch (error) {
  console.error(error instanceof Error ? error.message : error);
  process.exit(1);
}
