import { chosenMerchantId } from '../../platform/configuration/global_config_initializer';
import { type WebConfiguration } from '../../platform/configuration/web_configuration';
import { askAhead } from '../../platform/runtime/resource_storage';
import { translate } from '../../platform/runtime/url_translation';
import { getCurrentURL } from '../../platform/runtime/url_utilities';
import { pageParams } from '../../platform/runtime/without_inner_frame';
import { whenPlatformTakesCalls } from '../../platform/runtime/platform_ready';
import { firstRead } from '../../common/products/first_search';
import { loadShopSketch } from '../inline/store_front_inline_widget';

/** `new orvaliaWidget.Storefront(element, { webId: 'my-shop' }).deploy()` */
const SHOP_LINE = /\borvaliaWidget\.(?:Storefront|Portfolio)\s*\([^;]*?\bweb_?id\s*:\s*(['"`])([\w.-]+)\1/i;

/**
 * The merchant's line that makes a whole shop runs when the platform is ready. It stands in the page before: what it will
 * ask for first is on its way by then. A page that says it otherwise asks later.
 */
export function askForShopAhead(): void {
  if (document.readyState === 'loading') return void document.addEventListener('DOMContentLoaded', askForShopAhead, { once: true });
  const webId = [...document.scripts].map(({ src, text }) => (src ? undefined : SHOP_LINE.exec(text)?.[2])).find(Boolean);
  if (!webId) return;
  const ask = () => void askForShop(webId);
  if (pageParams()) ask();
  else whenPlatformTakesCalls(ask);
}

async function askForShop(webId: string): Promise<void> {
  const answer = await askAhead<WebConfiguration>(`web_data/${webId}.json`);
  if (answer?.result !== 0 || !answer.data) return;
  const { merchant_configs, behavior_config } = answer.data;
  const route = translate(chosenMerchantId(merchant_configs ?? []), getCurrentURL());
  const read = route && firstRead(route, !!behavior_config?.show_search_filters);
  if (!read) return;
  void askAhead(read.url, read.data);
  if (behavior_config?.inline_store_front) loadShopSketch().catch(() => undefined);
}
