/**
 * The chat's web socket. Every frame is JSON: the client sends one event, [name, attributes]; the server sends a list of them.
 *
 * 1. The server greets with "client_connected", the client subscribes to the channel of its customer.
 * 2. "chat.new_message" comes back on that channel as "chat.message.new", followed by an answer of the store.
 */
import websocket from '@fastify/websocket';
import { type FastifyInstance } from 'fastify';
import { randomUUID } from 'node:crypto';
import { list, record, text, type Fields } from './fields.ts';
import { type Scopes } from './scopes.ts';
import { SESSION_COOKIE } from './shop/session.ts';
import { type ChatMessage, type Shop } from './shop/shop.ts';

const PING_INTERVAL_MS = 10_000;

interface Subscriber {
  shop: Shop;
  channel: string;
  send: (name: string, attributes: object) => void;
}

export async function serveChatSocket(app: FastifyInstance, scopes: Scopes): Promise<void> {
  const subscribers = new Set<Subscriber>();
  await app.register(websocket);
  await app.register(async socketApp => {
    socketApp.get('/websocket', { websocket: true }, (socket, request) => {
      const { shop } = scopes.find(request.cookies['test_scope']);
      const send = (name: string, attributes: object): void => socket.send(JSON.stringify([[name, attributes]]));
      const subscriber: Subscriber = { shop, channel: '', send };
      subscribers.add(subscriber);
      const pings = setInterval(() => send('websocket_rails.ping', { data: {} }), PING_INTERVAL_MS);
      socket.on('close', () => {
        clearInterval(pings);
        subscribers.delete(subscriber);
      });
      socket.on('message', (frame: unknown) => {
        const [name, attributes] = readFrame(String(frame));
        const data = record(attributes['data']);
        if (name === 'websocket_rails.subscribe') subscriber.channel = text(data['channel']);
        if (name !== 'chat.new_message') return;

        const customer = shop.customerOf(shop.sessionOf(request.cookies[SESSION_COOKIE], ''));
        const sender = text(data['sender_id']);
        if (sender !== `${customer?.id}_customer`) return;
        const conversation = text(data['conversation_id']);
        const answer = {
          sender: { entity_id: conversation.split('-')[1] ?? '' },
          content: 'Thank you! One of us will look into it right away.',
          message_time: new Date().toISOString(),
        };
        for (const message of [{ sender: { entity_id: sender }, content: text(data['content']), message_time: text(data['message_time']) }, answer]) {
          shop.chats.set(conversation, [...(shop.chats.get(conversation) ?? []), message]);
          deliver(shop, `chat.participant.${sender}`, message);
        }
      });
      send('client_connected', { data: { connection_id: randomUUID() } });
    });
  });

  function deliver(shop: Shop, channel: string, data: ChatMessage): void {
    for (const subscriber of subscribers) {
      if (subscriber.shop === shop && subscriber.channel === channel) subscriber.send('chat.message.new', { channel, data });
    }
  }
}

function readFrame(frame: string): [name: string, attributes: Fields] {
  try {
    const [name, attributes] = list(JSON.parse(frame));
    return [text(name), record(attributes)];
  } catch {
    return ['', {}];
  }
}
