/**
 * What goes over the chat's web socket: text frames of JSON.
 *
 * - The client sends one event in each: `["chat.new_message", { "id": 70001, "data": { … } }]`.
 * - The server sends a list of events: `[["chat.message.new", { "channel": "chat.participant.7_customer", "data": { … } }]]`.
 */
import { type Id } from '../../platform/records/product_records';

/** What the client sends, with the data of each. */
export interface ClientEvents {
  /** The first event of every connection. */
  'websocket_rails.subscribe': { channel: string };
  'websocket_rails.pong': Record<string, never>;
  /** Comes back to all of the customer's windows as "chat.message.new". */
  'chat.new_message': { message_time: string; conversation_id: Id; sender_id: string; content: string };
}

export interface ServerEvent {
  name: string;
  /** The channel of an event that only its subscribers get. */
  channel?: string;
  /** Answers an event that the client has sent. */
  isResult: boolean;
  data: unknown;
}

const SMALLEST_ID = 0x10000;

export function writeFrame<Name extends keyof ClientEvents>(name: Name, data: ClientEvents[Name]): string {
  return JSON.stringify([name, { id: SMALLEST_ID + Math.floor(Math.random() * SMALLEST_ID), data }]);
}

/** Nothing for a frame that is none. */
export function readFrame(frame: unknown): ServerEvent[] {
  let events: unknown;
  try {
    events = JSON.parse(String(frame));
  } catch {
    return [];
  }
  return (Array.isArray(events) ? events : []).filter(Array.isArray).map(([name, attributes]: unknown[]) => {
    const { channel, success, data = attributes } = Object(attributes) as Record<string, unknown>;
    return { name: String(name), channel: channel == null ? undefined : String(channel), isResult: success != null, data };
  });
}
