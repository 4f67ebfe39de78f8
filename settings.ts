/**
 * Every address, key and id that differs between installations.
 *
 * The values below run the whole system on a developer's machine. A build takes others from the
 * environment: `ORVALIA_` and the name in capitals, so `apiHostProduction` is read from
 * `ORVALIA_API_HOST_PRODUCTION`. Lists are separated by commas.
 */
const development = {
  /** The API server that answers unless a page's address asks for another. */
  apiHostProduction: 'http://localhost:3001',
  apiHostStaging: 'https://api.staging.orvalia.example',
  apiHostLocal: 'http://localhost:3001',
  /** The server of the embed script, the widget pages and their scripts. */
  widgetHostProduction: 'http://localhost:9003',
  widgetHostStaging: 'https://widgets.staging.orvalia.example',
  widgetHostLocal: 'http://localhost:9003',
  /** Identifies a merchant's page that names no key of its own. Public: it stands in every embed script. */
  defaultApiKey: '0123456789abcdef0123456789abcdef',
  /** Origins that may frame the widget host's pages. `*` stands for one label or any port; a lone `*` admits every site. */
  allowedEmbedders: ['http://localhost:*', 'http://127.0.0.1:*'],
};

export type Settings = typeof development;

/** Set by the build, see tools/build.ts; absent in unit tests. */
declare const ORVALIA_SETTINGS: Partial<Settings> | undefined;

export const settings: Settings = { ...development, ...(typeof ORVALIA_SETTINGS === 'undefined' ? {} : ORVALIA_SETTINGS) };
