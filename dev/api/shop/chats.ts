/** What shoppers and stores write to each other. */
import { type Session } from './session.ts';

export interface ChatMessage {
  sender: { entity_id: string };
  content: string;
  message_time: string;
  /** Something to look at, as a merchant's page has it. */
  container?: unknown;
}

/** Named after who takes part, so that the same store and shopper find the same one again: "chat-101_merchant-7". */
export const conversationId = (store: string, customerId: number) => `chat-${store}-${customerId}`;

export function participants(conversation: string): { store: string; customer: string } {
  const [, store = '', customerId = ''] = conversation.split('-');
  return { store, customer: `${customerId}_customer` };
}

const AWAY_AFTER_MS = 5000;

export class Chats {
  readonly conversations = new Map<string, ChatMessage[]>();
  /** Pages of merchants' sites that pass our calls on send the socket no cookie; their ids stand for the sessions. */
  readonly sessionsOfPages = new Map<string, Session>();
  /** When somebody at the store has looked. */
  lastLook = 0;
  readonly #listeners = new Set<(conversation: string, message: ChatMessage) => void>();

  get isStoreThere(): boolean {
    return Date.now() - this.lastLook < AWAY_AFTER_MS;
  }

  of(conversation: string): ChatMessage[] {
    return this.conversations.get(conversation) ?? [];
  }

  add(conversation: string, message: ChatMessage): void {
    this.conversations.set(conversation, [...this.of(conversation), message]);
    for (const tell of this.#listeners) tell(conversation, message);
  }

  /** Returns the function that ends it. */
  listen(listener: (conversation: string, message: ChatMessage) => void): () => void {
    this.#listeners.add(listener);
    return () => void this.#listeners.delete(listener);
  }
}
