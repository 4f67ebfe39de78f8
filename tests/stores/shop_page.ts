import { type Shop } from '../rig.ts';

/** A merchant's page with elements, for the site of the given web id. `change` is code that may change the `configuration` first. */
export function sitePage(shop: Shop, markup: string, { webId = 'demo', change = '' } = {}): string {
  const configure = `
    orvaliaWidget.utils.resource_storage.fetchWebConfig('${webId}').then(configuration => { ${change}; orvaliaWidget.configManager.fromRaw(configuration); })`;
  return `<meta name="viewport" content="width=device-width">
    <script src="${shop.widgetHost}/orvalia-elements.js"></script>
    ${shop.embed({ onReady: configure })}
    ${markup}`;
}

/** As another tab does it: for the pages after the one that is open. */
export const chooseAnotherStore = `orvaliaWidget.webStorageProvider.dispatchAction({ action_name: 'store', action_params: { key: 'ov_currentMerchantId', value: '103' } })`;
