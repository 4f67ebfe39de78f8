/**
 * The chat's web socket. Every frame is JSON: the client sends one event, [name, attributes]; the server sends a list of them.
 *
 * 1. The server greets with "client_connected", the client subscribes to the channel of its customer.
 * 2. "chat.new_message" comes back on that channel as "chat.message.new", in all of the customer's windows.
 * 3. So does what the store writes, see store_chat.ts. While nobody is there, an answering machine is.
 */
import websocket from '@fastify/websocket';
import { type FastifyInstance } from 'fastify';
import { randomUUID } from 'node:crypto';
import { list, record, text, type Fields } from './fields.ts';
import { productsContainer } from './routes/containers.ts';
import { type Scopes } from './scopes.ts';
import { participants, type ChatMessage } from './shop/chats.ts';
import { search } from './shop/search.ts';
import { Session, sessionCookie } from './shop/session.ts';
import { type Shop } from './shop/shop.ts';

const PING_INTERVAL_MS = 10_000;
const MOST_BOTTLES = 6;

export async function serveChatSocket(app: FastifyInstance, scopes: Scopes): Promise<void> {
  await app.register(websocket);
  await app.register(async socketApp => {
    socketApp.get('/websocket', { websocket: true }, (socket, request) => {
      const { shop } = scopes.find(request.cookies['test_scope']);
      const cookie = sessionCookie(request);
      const known = cookie ? shop.sessionOf(cookie, '') : undefined;
      const pageId = text(record(request.query)['sdk_guid']);
      /** Whoever signs out meanwhile hears nothing more. */
      const customer = () => {
        const session = known ?? shop.chats.sessionsOfPages.get(pageId);
        return session && shop.customerOf(session);
      };
      const channel = () => `chat.participant.${customer()?.id}_customer`;
      let subscribed = '';

      const send = (name: string, attributes: object): void =>
        socket.send(JSON.stringify([[name, attributes]]).replaceAll('{api}', `${request.protocol}://${request.host}`));
      const stopListening = shop.chats.listen((conversation, data) => {
        const own = `chat.participant.${participants(conversation).customer}`;
        if (subscribed === own && channel() === own) send('chat.message.new', { channel: own, data });
      });
      const pings = setInterval(() => send('websocket_rails.ping', { data: {} }), PING_INTERVAL_MS);
      socket.on('close', () => {
        clearInterval(pings);
        stopListening();
      });
      socket.on('message', (frame: unknown) => {
        const [name, attributes] = readFrame(String(frame));
        const data = record(attributes['data']);
        if (name === 'websocket_rails.subscribe') subscribed = text(data['channel']);
        if (name === 'chat.new_message') receive(shop, customer()?.id, data);
      });
      send('client_connected', { data: { connection_id: randomUUID() } });
    });
  });
}

function receive(shop: Shop, customerId: number | undefined, data: Fields): void {
  const conversation = text(data['conversation_id']);
  const { store, customer } = participants(conversation);
  const content = text(data['content']);
  if (customer !== `${customerId}_customer` || text(data['sender_id']) !== customer || !content) return;
  const isFirst = shop.chats.of(conversation).length === 0;
  shop.chats.add(conversation, { sender: { entity_id: customer }, content, message_time: text(data['message_time']) });
  const answer = bottlesFor(shop, store, content) ?? (isFirst && !shop.chats.isStoreThere && { content: 'Thank you! One of us will look into it right away.' });
  if (answer) shop.chats.add(conversation, { sender: { entity_id: store }, message_time: new Date().toISOString(), ...answer });
}

/** "#red" and "#wine" bring some. */
function bottlesFor(shop: Shop, store: string, content: string): Pick<ChatMessage, 'content' | 'container'> | undefined {
  const word = /#(\w+)/.exec(content)?.[1]?.toLowerCase();
  if (!word) return undefined;
  const merchant = store.replace('_merchant', '');
  const kinds = [{ basic_category: word }, { views: word }, { text: word }];
  const found = kinds.map(query => search(shop, { ...query, merchant_id: merchant }, undefined)).find(matches => matches.length);
  if (!found) return { content: `We have nothing for #${word} at the moment.` };
  const call = { params: {}, fields: {}, shop, session: new Session(), hasCookie: false };
  return {
    content: `Some ${word} that we like:`,
    container: productsContainer(
      call,
      merchant,
      found.slice(0, MOST_BOTTLES).map(({ drink }) => drink.id),
    ),
  };
}

function readFrame(frame: string): [name: string, attributes: Fields] {
  try {
    const [name, attributes] = list(JSON.parse(frame));
    return [text(name), record(attributes)];
  } catch {
    return ['', {}];
  }
}
