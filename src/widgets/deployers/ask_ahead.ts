import { chosenMerchantId } from '../../platform/configuration/global_config_initializer';
import { askAhead } from '../../platform/runtime/resource_storage';
import { askForShopConfiguration, findShopLine } from '../../platform/runtime/shop_line';
import { translate } from '../../platform/runtime/url_translation';
import { getCurrentURL } from '../../platform/runtime/url_utilities';
import { pageParams } from '../../platform/runtime/without_inner_frame';
import { whenPlatformTakesCalls } from '../../platform/runtime/platform_ready';
import { firstRead } from '../../common/products/first_search';
import { loadShopSketch, preloadShop } from '../inline/store_front_inline_widget';

/** What the shop shows first is on its way before the merchant's line runs, see shop_line.ts. */
export function askForShopAhead(): void {
  if (document.readyState === 'loading') return void document.addEventListener('DOMContentLoaded', askForShopAhead, { once: true });
  const webId = findShopLine();
  if (!webId) return;
  const ask = () => void askForShop(webId);
  if (pageParams()) ask();
  else whenPlatformTakesCalls(ask);
}

async function askForShop(webId: string): Promise<void> {
  const answer = await askForShopConfiguration(webId);
  if (answer?.result !== 0 || !answer.data) return;
  const { merchant_configs, behavior_config } = answer.data;
  const route = translate(chosenMerchantId(merchant_configs ?? []), getCurrentURL());
  const read = route && firstRead(route, !!behavior_config?.show_search_filters);
  if (!read) return;
  const content = askAhead(read.url, read.data);
  if (!behavior_config?.inline_store_front) return;
  loadShopSketch().catch(() => undefined);
  // The line belongs to what shows first until that is there.
  await content;
  preloadShop();
}
