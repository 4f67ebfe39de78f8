/** The server side of the pages that list what is bought or paid beside bottles: gift cards, invoices. */
import { type PageContent, type PageRequest } from './page.ts';
import { askApi } from './shop_page.ts';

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
