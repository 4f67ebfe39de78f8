/**
 * Gives the phone app its ground, and asks for what it opens with, before any other script is there. The app makes the same reads and is given these
 * answers, see src/platform/runtime/first_content.ts.
 */
import { settings } from '../../../../settings';
import { bundleOfApp } from '../../../app/config/app_id';
import { showLastGround } from '../../../app/shell/last_ground';
import { type ApiResponse } from '../../../platform/client/api_response';
import { appData } from '../../../platform/client/calls/app_calls';
import { merchants } from '../../../platform/client/calls/merchant_calls';
import { encodeForm } from '../../../platform/client/form_encoding';
import { generateGUID, getPageGuid } from '../../../platform/client/guid';
import { requestEnvelope } from '../../../platform/client/request_envelope';
import { type ServerCalls } from '../../../platform/client/server_calls';
import { configurationGlobals } from '../../../platform/configuration/global_config';
import { chosenStore } from '../../../platform/runtime/chosen_store';
import { firstContent, keepFirstAnswer } from '../../../platform/runtime/first_content';
import { apiHost, restoreSession } from '../restore_session';

/** The time is longer than the app's code takes on a slow line. */
const KEPT_MS = 60_000;

/** Prices may be the customer's own. And to whoever comes without a session the server may give a new one, in the place of his. */
const isRestored = restoreSession();

function ask(path: string, parameters: object): Promise<ApiResponse> {
  const answer = isRestored.then(() => {
    const all = {
      ...parameters,
      api_key: settings.defaultApiKey,
      sdk_guid: getPageGuid(),
      ov_request_guid: generateGUID(),
      client_origin: `app://${settings.phoneAppId}`,
    };
    return requestEnvelope(`${apiHost}/api/v1/${path}?${encodeForm(all)}`, { method: 'GET' });
  });
  answer.catch(() => undefined); // the app asks again
  keepFirstAnswer(path, parameters, answer);
  return answer;
}

const client = { getJSON: (path: string, parameters: object = {}) => ask(path, parameters) } as unknown as ServerCalls<'envelope'>;

showLastGround();
void appData(client).getConfiguration(bundleOfApp());
const store = chosenStore() || settings.phoneAppMerchantId;
// Who is signed in is asked before the app has its configuration, and for this store.
configurationGlobals().ovGlobalConfig = { actualEntity: { id: store, type: 'merchant' } };
void merchants(client).getContainer('app', store, { with_open_category_id: true });
void merchants(client).getMerchant(store);
// Prices get old: a shopper who picks that store later asks anew.
setTimeout(() => firstContent().answers.clear(), KEPT_MS);
