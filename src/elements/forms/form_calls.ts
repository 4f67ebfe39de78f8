import { type ApiCalls } from '../../common/api/api_calls';
import { apiPath } from '../../platform/client/api_path';
import { PATIENCE_MS } from '../../platform/client/within_patience';
import { type FormRecord } from './form_record';
import { type Id } from '../../platform/records/product_records';

/** On one bar of signal a photo takes minutes. Whoever is told too early that it has failed sends it again. */
const SLOWEST_LINE_BYTES_PER_MS = 20;
const patienceFor = (answers: Record<string, unknown>) =>
  Object.values(answers).reduce<number>((patience, answer) => patience + String(answer).length / SLOWEST_LINE_BYTES_PER_MS, PATIENCE_MS);

/** Forms that a merchant made, such as "Ask our sommelier". */
export function forms(api: ApiCalls) {
  return {
    getForm: (formId: Id | undefined) => api.getJSON<FormRecord>(apiPath`forms/${formId}/template.json`),
    submitForm: (formId: Id | undefined, data: Record<string, unknown>) =>
      api.tell('POST', apiPath`forms/${formId}/submission.json`, { data }, false, patienceFor(data)),
  };
}
