import { type WaitingMessage } from './chat_store';

const PREFIX = 'ov_chatWaiting ';

/** What somebody has written and the store has not got, kept for the visit: the shopper may go on to another page. */
export class KeptMessages {
  /** The messages of a browser that gives the frame no storage. */
  readonly #here = new Map<string, readonly WaitingMessage[]>();

  /** `conversation` names the writer as well: nobody else finds them. */
  read(conversation: string): readonly WaitingMessage[] {
    try {
      const kept: unknown = JSON.parse(sessionStorage.getItem(PREFIX + conversation) ?? 'null');
      if (Array.isArray(kept)) return kept as WaitingMessage[];
    } catch {
      // What this page remembers has to do.
    }
    return this.#here.get(conversation) ?? [];
  }

  write(conversation: string, messages: readonly WaitingMessage[]): void {
    this.#here.set(conversation, messages);
    try {
      if (messages.length) sessionStorage.setItem(PREFIX + conversation, JSON.stringify(messages));
      else sessionStorage.removeItem(PREFIX + conversation);
    } catch {
      // as above
    }
  }
}
