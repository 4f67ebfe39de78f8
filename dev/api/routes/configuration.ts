import { settings } from '../../../settings.ts';
import { found, type Routes } from '../call.ts';
import { appConfiguration, WEB_CONFIGURATIONS } from '../data/web_configurations.ts';
import { WHERE_SHOPPERS_ARE } from '../shop/distance.ts';
import { digits } from './sign_in.ts';

export const configurationRoutes: Routes = {
  'GET check': () => true,
  'GET widget_manifest': () => ({ entry_point: `${settings.widgetHostProduction}/orvalia-widget-bundle.js` }),
  'GET web_data/:web_id': ({ params }) => found(WEB_CONFIGURATIONS.get(params['web_id']!), 'web configuration'),
  'GET app_data/:bundle': ({ params }) => appConfiguration(params['bundle']!),
  'GET app_data/:bundle/customer_identity_barcode': ({ params, session, shop }) => {
    const customer = shop.customerOf(session);
    const bundle = params['bundle']!;
    return customer
      ? { enabled: true, app_barcode: { [bundle]: { image: `{api}/pictures/barcodes/${customer.id}.svg`, raw: { data: digits(customer.id) } } } }
      : { enabled: false };
  },
  'POST widget_stat': () => true,
  /** For the stand-ins of Google's and Facebook's trackers. */
  'POST tracked/:service': () => true,
  'GET widget_input': ({ fields }) => ({
    widget_input: { url: fields['url'], hits: 1, created_at: '2026-01-10T09:00:00Z', last_update: '2026-01-10T09:00:00Z', data: {} },
  }),
  'POST widget_input': () => false,
  'GET users/location_data': () => WHERE_SHOPPERS_ARE,
  /** Sets our cookie and tells whether the browser sent it back from an earlier answer. */
  'GET cookie_status/check': ({ hasCookie, session }) => {
    session.isKept = true;
    return { has_cookies: hasCookie };
  },
};
