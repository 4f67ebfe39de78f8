import type { ApiResponse } from './api_response';
import { createSarvik, type SarvikClient } from './sarvik';
import type { RequestSettings } from './transport';

export interface RecordingClient {
  client: SarvikClient;
  sent: RequestSettings[];
  /** The fields of the latest request, without the common parameters. */
  fields(): Record<string, unknown>;
}

/** For tests: a client whose requests are kept instead of sent, and answered with one envelope. */
export function createRecordingClient(answer: Partial<ApiResponse> = {}): RecordingClient {
  const client = createSarvik();
  const sent: RequestSettings[] = [];
  client._performAjaxCall = settings => {
    sent.push(settings);
    return Promise.resolve({ result: 0, ...answer });
  };
  return {
    client,
    sent,
    fields() {
      const { api_key, sdk_guid, ov_request_guid, client_origin, ...fields } = sent.at(-1)?.data ?? {};
      return fields;
    },
  };
}
