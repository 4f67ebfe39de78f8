import { isSuccess } from '../client/api_response';
import { REPORT } from '../client/request_envelope';
import { type SarvikClient } from '../client/sarvik';

const STORE_RECORD = /^merchants\/[^/]+\.json$/;

/** As long as a page takes to start on a slow line. Who asks later wants newer data: hours and prices change all day. */
const SHARED_MS = 30_000;

/** A page, its account and its cart each ask for the store's record as they start: they share one answer. */
export function shareStoreRecord(client: SarvikClient): void {
  const answers = new Map<string, ReturnType<SarvikClient['_doJSON']>>();
  const ask = client._doJSON;
  client._doJSON = (method, url, data, bypass_key) => {
    if (method !== 'GET' || !STORE_RECORD.test(url)) {
      // It may change what the record says, or whom it is for.
      if (method !== 'GET' && url !== REPORT) answers.clear();
      return ask(method, url, data, bypass_key);
    }
    // The client writes ids into the data, new ones with each call.
    const key = JSON.stringify([url, data]);
    const known = answers.get(key);
    if (known) return known;
    const answer = ask(method, url, data, bypass_key);
    const forget = () => answers.get(key) === answer && answers.delete(key);
    answers.set(key, answer);
    answer.then(response => isSuccess(response) || forget(), forget);
    setTimeout(forget, SHARED_MS);
    return answer;
  };
}
