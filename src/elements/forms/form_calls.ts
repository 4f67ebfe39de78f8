import { type ApiCalls } from '../../common/api/api_calls';
import { apiPath, type MaybeId } from '../../platform/client/api_path';
import { type FormRecord } from './form_record';

/** Forms that a merchant made, such as "Ask our sommelier". */
export function forms(api: ApiCalls) {
  return {
    getForm: (formId: MaybeId) => api.getJSON<FormRecord>(apiPath`forms/${formId}/template.json`),
    submitForm: (formId: MaybeId, data: unknown) => api.tell('POST', apiPath`forms/${formId}/submission.json`, { data }),
  };
}
