/** The server side of the pages where other things than bottles are bought: events, gift cards, invoices. */
import { type PageContent, type PageRequest } from './page.ts';
import { askApi } from './shop_page.ts';

const CHAIN = '100';

/** What "/checkout" is asked to sell, by the parameter that names it. */
const THINGS: readonly [parameter: string, context: string][] = [
  ['gift-card-id', 'gift-card'],
  ['wine-club-id', 'wine-club'],
  ['event-id', 'event'],
  ['invoice-id', 'invoice'],
];

export async function checkoutPage({ address, store }: PageRequest): Promise<PageContent> {
  const [parameter = '', context = 'products'] = THINGS.find(([name]) => address.searchParams.has(name)) ?? [];
  return { file: 'checkout', title: 'Checkout', values: { merchant: store, context, thing: address.searchParams.get(parameter) ?? '' } };
}

interface Event {
  id: number;
  title: string;
  description: string;
  image: string;
  start_time: string;
  store_name: string;
  address: string;
  tickets_count: number;
  event_tickets_config?: { ticket_price: number; available_tickets: number };
}

/** All events, or the one that the address names. */
export async function eventsPage(request: PageRequest): Promise<PageContent> {
  const id = request.address.searchParams.get('event-id');
  if (!id) return { file: 'events', title: 'Events' };
  const { event } = ((await askApi(request, `merchants/${CHAIN}/events/${encodeURIComponent(id)}.json?`)) ?? {}) as { event?: Event };
  if (!event) return { redirect: '/events' };
  const { ticket_price = 0, available_tickets = 0 } = event.event_tickets_config ?? {};
  const isSoldOut = available_tickets <= event.tickets_count;
  return {
    file: 'event',
    title: event.title,
    values: {
      id,
      title: event.title,
      picture: event.image,
      description: event.description.replace(/<[^>]*>/g, ''),
      time: new Date(event.start_time).toLocaleString('en-US', { weekday: 'long', month: 'long', day: 'numeric', hour: 'numeric', minute: '2-digit' }),
      place: `${event.store_name}, ${event.address}`,
      offer: !event.event_tickets_config ? 'Just come by' : isSoldOut ? 'Sold out' : ticket_price ? `$${ticket_price} each` : 'Free, with a ticket',
      sale: event.event_tickets_config && !isSoldOut ? 'open' : 'closed',
    },
  };
}

interface GiftCard {
  id: number;
  price: number | null;
  min_price: number;
  max_price: number;
  description: string;
}

export async function giftCardsPage(request: PageRequest): Promise<PageContent> {
  const { gift_cards } = ((await askApi(request, `gifts/gift_cards/list.json?merchant_id=${request.store}`)) ?? { gift_cards: [] }) as {
    gift_cards: GiftCard[];
  };
  const cards = gift_cards.map(({ id, price, min_price, max_price, description }) => ({
    address: `/checkout?gift-card-id=${id}`,
    worth: price === null ? `$${min_price} to $${max_price}` : `$${price}`,
    words: description.replace(/<[^>]*>/g, ''),
  }));
  return { file: 'buy_gift_cards', title: 'Gift cards', values: { cards: JSON.stringify(cards) } };
}

interface Invoice {
  id: string;
  total_amount: number;
  invoice_due_date: string;
}

/** What a restaurant still owes the distributor. */
export async function invoicesPage(request: PageRequest): Promise<PageContent> {
  const criteria = 'ransack_criteria[invoice_state_in][]=pending';
  const { invoices = [] } = ((await askApi(request, `distributors/501/payments/invoices/sent.json?${criteria}`)) ?? {}) as { invoices?: Invoice[] };
  const open = invoices.map(({ id, total_amount, invoice_due_date }) => ({
    id,
    total: total_amount.toLocaleString('en-US', { style: 'currency', currency: 'USD' }),
    due: new Date(invoice_due_date).toLocaleDateString('en-US', { month: 'long', day: 'numeric' }),
  }));
  return { file: 'invoices', title: 'Open invoices', values: { invoices: JSON.stringify(open) } };
}
