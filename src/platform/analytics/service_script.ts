import { pageNonce } from '../runtime/page_nonce';

/** Adds a script element to the end of the document's head. */
export function appendScript(id: string, src: string): void {
  document.head.append(Object.assign(document.createElement('script'), { id, nonce: pageNonce(), async: true, src }));
}
