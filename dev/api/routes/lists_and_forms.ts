/** Product lists, merchants' forms, messages and chat: what shoppers keep, fill in and read. */
import { found, Refusal, type Call, type Routes } from '../call.ts';
import { list, record, text } from '../fields.ts';
import { drinkOf } from '../shop/catalogue.ts';
import { conversationId, participants } from '../shop/chats.ts';
import { page } from '../shop/search.ts';
import { accountHolder } from './business_users.ts';
import { signedIn } from './sign_in.ts';

const LIST_LOGIN = 'Please sign in to keep lists.';
const MESSAGES = 70;

export const listAndFormRoutes: Routes = {
  'GET :owners/:owner/product_list/available_lists': listNames,
  'GET :owners/:owner/product_list/product_status_in_lists': call => {
    const { id } = accountHolder(call, LIST_LOGIN);
    return listNames(call).map(({ list_name }) => ({ list_name, in_list: call.shop.listOf(id, list_name).has(text(call.fields['product_id'])) }));
  },
  'POST :owners/:owner/product_list/add_product': call => {
    listIn(call).add(found(drinkOf(text(call.fields['product_id'])), 'product').id);
    return true;
  },
  'POST :owners/:owner/product_list/remove_product': call => {
    listIn(call).delete(text(call.fields['product_id']));
    return true;
  },
  'DELETE :owners/:owner/product_list/remove_product_list': call => {
    call.shop.deleteList(accountHolder(call, LIST_LOGIN).id, text(call.fields['list_name']));
    return listNames(call);
  },

  'GET forms/:form/template': ({ params }) => ({
    id: params['form'],
    title: 'Plan your party',
    requires_logged_in_customer: params['form'] === 'members' ? 1 : 0,
    template: {
      fields: FORM_FIELDS,
      styles: { alignment: 'center', width_value: 640, width_value_type: 'px', show_form_title: 'Yes', show_field_names: 'Yes' },
    },
  }),
  'POST forms/:form/submission': ({ fields, shop }) => {
    const answers = record(fields['data']);
    const missing = FORM_FIELDS.find(field => field.required && list(answers[field.id]).length === 0);
    if (missing) throw new Refusal('missingParameter', `Please fill in "${missing.label}".`);
    return { id: shop.nextId() };
  },
  'POST notification_center/event_subscription': ({ fields }) => {
    if (!text(fields['receiver_channel_identifier'])) throw new Refusal('missingParameter', 'Please enter your phone number.');
    return true;
  },

  'GET users/customer/merchant/:merchant/messages': call => {
    signedIn(call);
    return {
      messages: page(
        Array.from({ length: MESSAGES }, (_, index) => message(index)),
        call.fields,
        30,
      ),
    };
  },
  'GET notification_center/chat/customer/conversations': call => [conversation(call, text(call.fields['participant_id']))],
  'POST notification_center/chat/customer/conversations': call => conversation(call, text(list(call.fields['participant_ids'])[0])),
  'GET notification_center/chat/customer/conversations/:id': call => conversation(call, call.params['id']!),
  'POST notification_center/chat/customer/message': ({ fields }) => {
    if (!text(fields['email']).includes('@')) throw new Refusal('invalidParameter', 'Please enter a valid email address.');
    if (!text(fields['message'])) throw new Refusal('missingParameter', 'Please write a message.');
    return 'Thank you. We will answer by email.';
  },
};

const half = { width: '50%' };

/** One of each kind. */
const FORM_FIELDS = [
  { id: 'name', type: 'text', label: 'Your name', placeholder: 'First and last name', required: true, style: half },
  { id: 'email', type: 'email', label: 'Email', placeholder: 'you@example.com', required: true, style: half },
  { id: 'phone', type: 'tel', label: 'Phone', placeholder: '2125550142', required: false, style: half },
  { id: 'guests', type: 'number', label: 'Guests', default_value: 20, required: false, style: half },
  { id: 'date', type: 'date', label: 'Date', required: true, style: half },
  { id: 'time', type: 'time', label: 'First glass at', required: false, style: half },
  { id: 'occasion', type: 'select', label: 'Occasion', group_options: ['Birthday', 'Wedding', 'Work', 'No reason at all'], required: false },
  { id: 'place', type: 'radio', label: 'Where', group_options: ['At our place', 'At the shop'], required: false, style: half },
  { id: 'drinks', type: 'checkbox', label: 'What shall we bring?', group_options: ['Wine', 'Beer', 'Cocktails'], required: true, style: half },
  { id: 'website', type: 'url', label: 'Website of the venue', placeholder: '', required: false },
  { id: 'invitation', type: 'upload file', label: 'Invitation or guest list', required: false },
  { id: 'notes', type: 'text area', label: 'Anything else?', placeholder: 'Allergies, stairs, a grandmother who only drinks port', required: false },
  { id: 'terms', type: 'text block', text_block_value: '<p>We hold the date for <b>three days</b> and write back with an offer.</p>' },
  { id: 'adult', type: 'acceptance', label: 'I am 21 or older', required: true },
];

function listNames(call: Call): { list_name: string }[] {
  return call.shop.listNamesOf(accountHolder(call, LIST_LOGIN).id).map(list_name => ({ list_name }));
}

function listIn(call: Call): Set<string> {
  return call.shop.listOf(accountHolder(call, LIST_LOGIN).id, text(call.fields['list_name']) || 'favorites');
}

function message(index: number) {
  const titles = ['New in: spring rosé', 'Your club box is ready', '20% off sparkling this weekend', 'Meet the winemaker on Thursday'];
  const actions = [{ title: 'Have a look', callback: 'push.openProducts', params: { query_params: { basic_category: ['rose'] }, title: 'Rosé' } }];
  return {
    id: index + 1,
    title: titles[index % titles.length],
    body: 'Come by, or order online until 8 pm.',
    image_url: index % 4 === 0 ? '{api}/pictures/banners/Spring.svg?width=600&height=300' : undefined,
    start_date: new Date(Date.now() - (index * 4 + 1) * 86_400_000).toISOString(),
    active: index < 6,
    actions: index % 4 === 0 ? actions : [],
  };
}

function conversation(call: Call, participant: string) {
  const customer = signedIn(call, 'Please sign in to chat with us.');
  const { chats } = call.shop;
  chats.sessionsOfPages.set(text(call.fields['sdk_guid']), call.session);
  const store = participant.startsWith('chat-') ? participants(participant).store : participant;
  const id = conversationId(store.includes('_') ? store : `${store}_merchant`, customer.id);
  return { id, messages: chats.of(id) };
}
