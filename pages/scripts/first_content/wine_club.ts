import { type GlobalConfig } from '../../../web_platform/configuration/global_config';
import { callRemote } from '../../../web_platform/runtime/remote_calls';
import { read, readKept, showFirstContent } from './show_first_content';

void showFirstContent({
  sketch: 'clubs_sketch',
  screen: /^#\/widget\/(\w+)\/wine_clubs$/,
  ask: id => [readClubs(id), readKept(`merchants/${id}.json`, { without_root_container: true })],
  growingWidget: 'WineClub',
});

/** The clubs of a chain are for all its stores. */
async function readClubs(merchantId: string): Promise<unknown> {
  const { ov_global_config } = await callRemote('SDK_getParams');
  const config = ov_global_config as GlobalConfig | undefined;
  return read(`wine_clubs/${config?.currentMerchant?.chain?.id ?? config?.merchantId ?? merchantId}.json`);
}
