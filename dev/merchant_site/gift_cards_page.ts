/** The server side of the page that lists the gift cards. */
import { type PageContent, type PageRequest } from './page.ts';
import { askApi, UNAVAILABLE } from './shop_page.ts';

interface GiftCard {
  id: number;
  price: number | null;
  min_price: number;
  max_price: number;
  description: string;
}

export async function giftCardsPage(request: PageRequest): Promise<PageContent> {
  const list = (await askApi(request, `gifts/gift_cards/list.json?merchant_id=${request.store}`)) as { gift_cards: GiftCard[] } | null | undefined;
  if (!list) return UNAVAILABLE;
  const cards = list.gift_cards.map(({ id, price, min_price, max_price, description }) => ({
    address: `/checkout?gift-card-id=${id}`,
    worth: price === null ? `$${min_price} to $${max_price}` : `$${price}`,
    words: description.replace(/<[^>]*>/g, ''),
  }));
  return { file: 'buy_gift_cards', title: 'Gift cards', values: { cards: JSON.stringify(cards) } };
}
