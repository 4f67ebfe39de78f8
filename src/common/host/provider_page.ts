import { type ElementsConfigManager } from '../../platform/configuration/elements_config_manager';
import { writeClaim } from '../../platform/runtime/known_site';
import { pageParams } from '../../platform/runtime/without_inner_frame';
import { widgetHost } from '../markup/safe_resource_url_pipe';

/** The address of a page that holds a provider's own button, for a frame. It says whose site shows it. */
export function providerPage(file: string, parameters: Record<string, string>, { webId, merchantId }: ElementsConfigManager): string {
  const claim = writeClaim({ webId, merchantId, apiKey: pageParams()?.api_key });
  return `${widgetHost()}/${file}?${new URLSearchParams({ ...parameters, ...claim })}`;
}
