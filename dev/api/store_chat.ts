/** The store's side of the chat: "/store-chat" is the page where somebody at the shop reads and answers. */
import { type FastifyInstance, type FastifyRequest } from 'fastify';
import { readFile } from 'node:fs/promises';
import { record, text } from './fields.ts';
import { type Scopes } from './scopes.ts';
import { participants } from './shop/chats.ts';

export function serveStoreChat(app: FastifyInstance, scopes: Scopes): void {
  const shopOf = ({ cookies }: FastifyRequest) => scopes.find(cookies['test_scope']).shop;

  app.get('/store-chat', async (_request, reply) =>
    reply.type('text/html; charset=utf-8').send(await readFile(new URL('store_chat.html', import.meta.url), 'utf8')),
  );
  app.get('/store-chat/conversations', async request => {
    const { chats, customers } = shopOf(request);
    chats.lastLook = Date.now();
    return [...chats.conversations].map(([id, messages]) => {
      const { store, customer } = participants(id);
      const name = customers.find(entry => `${entry.id}_customer` === customer)?.name ?? customer;
      return { id, name, messages: messages.map(({ sender, content, message_time }) => ({ isOurs: sender.entity_id === store, content, message_time })) };
    });
  });
  app.post('/store-chat/messages', async request => {
    const { chats } = shopOf(request);
    const { conversation, content } = record(request.body);
    const id = text(conversation);
    if (!chats.conversations.has(id) || !text(content)) return {};
    chats.add(id, { sender: { entity_id: participants(id).store }, content: text(content), message_time: new Date().toISOString() });
    return {};
  });
}
