/** The server side of the page that lists the gift cards. */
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
