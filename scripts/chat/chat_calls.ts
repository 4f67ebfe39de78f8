import { type Id } from '../../web_platform/records/product_records';
import { type ApiCalls } from '../common/api/api_calls';

/** A conversation as the server has it; the messages are read by `ChatStore`. */
export interface ConversationRecord {
  id: Id;
  messages?: unknown[] | null;
}

export interface EmailMessage {
  name: string;
  email: string;
  message: string;
}

/** The customer's one conversation with a participant such as "101_merchant", with all messages so far. */
export const newConversation = (api: ApiCalls, participant: string) =>
  api.postJSON<ConversationRecord>('notification_center/chat/customer/conversations.json', { participant_ids: [participant] });

/** For anybody. The store answers by e-mail. */
export const newEmailMessage = (api: ApiCalls, merchantId: Id, message: EmailMessage) =>
  api.postJSON<unknown>('notification_center/chat/customer/message.json', { ...message, recipient_id: merchantId });
