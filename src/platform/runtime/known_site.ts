/**
 * A lone `*` in the settings lets every site show our pages. What a shopper types in them is another matter: it goes to our
 * own hosts, and through the page around only when that is a merchant's. We know so from the settings, which name the site,
 * or from the API server, where the merchant's web configuration does.
 */
import { settings } from '../../../settings';
import { findApiHost } from '../client/api_host';
import { apiPath } from '../client/api_path';
import { askAgain } from '../client/ask_again';
import { type HttpFailure, requestEnvelope } from '../client/request_envelope';
import { withoutNulls } from '../client/without_nulls';
import { type WebConfiguration } from '../configuration/web_configuration';
import { type MerchantRecord } from '../records/merchant_model';
import { isAmong } from './is_among';
import { parseSite } from './parse_address';
import { type SdkParams } from './remote_calls';

/** Which merchant's site it says to be. A page without a web id names its store, and a login page may name the key alone. */
export interface SiteClaim {
  webId?: unknown;
  merchantId?: unknown;
  apiKey?: string;
}

/** What the merchant's page has told of itself. */
export const claimOf = ({ api_key: apiKey, merchant_id, ov_global_config: config }: SdkParams): SiteClaim => ({
  apiKey,
  webId: config?.['webId'],
  merchantId: config?.['merchantId'] ?? merchant_id,
});

const CLAIMS = ['webId', 'merchantId', 'apiKey'] as const satisfies readonly (keyof SiteClaim)[];

/** For the address of a page with a provider's button: it asks the page around for nothing. */
export const writeClaim = (claim: SiteClaim): Record<string, string> =>
  Object.fromEntries(CLAIMS.filter(name => claim[name]).map(name => [name, String(claim[name])]));

export const readClaim = (query: URLSearchParams): SiteClaim => Object.fromEntries(CLAIMS.flatMap(name => (query.get(name) ? [[name, query.get(name)]] : [])));

/** Whoever can't find out whose site it is trusts it with nothing. */
export const isKnownSite = (origin: string, claim: SiteClaim): Promise<boolean> => findKnownSite(origin, claim).catch(() => false);

/** The same for whoever says why: fails when the API server doesn't answer. */
export async function findKnownSite(origin: string, claim: SiteClaim): Promise<boolean> {
  const isKnown = origin === window.origin || isNamed([...settings.allowedEmbedders, ...settings.hostedSites], origin) || (await isConfirmed(origin, claim));
  if (!isKnown) {
    console.warn(`The API server knows no merchant at ${origin}. Put the address into the merchant's record, or name the site in the widget host's settings.`);
  }
  return isKnown;
}

export const isNamed = (patterns: readonly string[], origin: string): boolean =>
  isAmong(
    patterns.filter(pattern => pattern !== '*'),
    origin,
  );

/** Of a web configuration, a store, or the stores that a key is for. */
type SiteRecord = Partial<WebConfiguration> & { merchant?: MerchantRecord; merchants?: { merchant: MerchantRecord }[] };

/** Asks our own server: the page around would answer whatever helps it. */
async function isConfirmed(origin: string, { webId, merchantId, apiKey = settings.defaultApiKey }: SiteClaim): Promise<boolean> {
  const host = findApiHost(window.location.href) ?? settings.apiHostProduction;
  const store = merchantId ? apiPath`merchants/${String(merchantId)}` : 'merchants/preferred_merchants';
  const path = webId ? apiPath`web_data/${String(webId)}` : store;
  const address = `${host}/api/v1/${path}.json?api_key=${encodeURIComponent(apiKey)}`;
  const answer = await askAgain(() => requestEnvelope(address, { method: 'GET' })).catch((failure: HttpFailure) => {
    if (failure.status === 404) return undefined;
    throw failure;
  });
  if (answer?.result !== 0) return false;
  const { storefront_widget_url, merchant, merchant_configs = [], merchants = [] } = withoutNulls(answer.data as SiteRecord);
  const stores = [...merchant_configs, ...merchants].map(entry => entry.merchant);
  return [storefront_widget_url, ...[merchant, ...stores].map(store => store?.website)].some(address => isSameSite(address, origin));
}

/** Records often say "http" of a site that has moved on, and leave out "www." or don't. */
function isSameSite(recorded: string | undefined, origin: string): boolean {
  const [known, site] = [parseSite(recorded), new URL(origin)];
  const bare = ({ host }: URL) => host.replace(/^www\./, '');
  return known !== undefined && bare(known) === bare(site) && (site.protocol === 'https:' || known.protocol === site.protocol);
}
