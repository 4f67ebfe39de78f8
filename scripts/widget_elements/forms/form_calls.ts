import { type ApiCalls, type ServerRecord } from '../core/api/api_calls';
import { apiPath, type MaybeId } from '../core/api/api_path';

/** Forms that a merchant made, such as "Ask our sommelier". */
export function forms(api: ApiCalls) {
  return {
    getForm: (formId: MaybeId) => api.getJSON<ServerRecord>(apiPath`forms/${formId}/template.json`),
    submitForm: (formId: MaybeId, data: unknown) => api.postJSON<{ id: MaybeId }>(apiPath`forms/${formId}/submission.json`, { data }),
  };
}
