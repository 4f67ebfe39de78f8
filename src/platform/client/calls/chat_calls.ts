import type { Id } from '../../records/product_records';
import type { AnswerKind, ServerCalls } from '../server_calls';

export interface ConversationRecord {
  id: Id;
  /** The messages, each with its sender, text and time. */
  messages?: unknown[] | null;
}

/** The conversations between the signed-in customer and a store. */
export function chats<Kind extends AnswerKind>(api: ServerCalls<Kind>) {
  return {
    /** The one with "101_merchant", which has begun long ago or begins now. */
    newConversation: (participant: Id) =>
      api.postJSON<ConversationRecord>('notification_center/chat/customer/conversations.json', { participant_ids: [participant] }),
    /** Anybody may write one. The store answers by mail. */
    newEmailMessage: (message: object) => api.tell('POST', 'notification_center/chat/customer/message.json', message),
  };
}
