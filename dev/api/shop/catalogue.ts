/** What every store sells. Nothing here changes while the server runs; a shop counts what it sold itself. */
import { BEERS } from '../data/beers.ts';
import { type Drink, type DrinkOption } from '../data/drink.ts';
import { CHAIN_ID, PORTFOLIO_ID, STORE_IDS } from '../data/merchants.ts';
import { GIFTS, MIXERS, SPIRITS } from '../data/spirits.ts';
import { WINES } from '../data/wines.ts';
import { cents, type Cents } from './money.ts';

export interface Offer {
  /** Differs from store to store, as the same bottle has its own record in each. */
  optionId: number;
  merchantId: string;
  drink: Drink;
  option: DrinkOption;
  price: Cents;
  originalPrice: Cents | undefined;
  /** Bottles or packs before anything was sold. */
  initialStock: number;
}

export const DRINKS: readonly Drink[] = [...WINES, ...BEERS, ...SPIRITS, ...MIXERS, ...GIFTS];

const BOTTLES_PER_CASE = 12;
const WHOLESALE_SHARE = 0.68;

const offers: Offer[] = DRINKS.flatMap(drink => [
  ...STORE_IDS.flatMap((merchantId, store) => drink.options.map((option, index) => storeOffer(drink, option, index, merchantId, store))),
  ...(drink.wholesale ? drink.options.map((option, index) => portfolioOffer(drink, option, index)) : []),
]);

function storeOffer(drink: Drink, option: DrinkOption, index: number, merchantId: string, store: number): Offer {
  return {
    optionId: Number(`${merchantId}${drink.id}${index}`),
    merchantId,
    drink,
    option,
    price: cents(option.price),
    originalPrice: option.was === undefined ? undefined : cents(option.was),
    initialStock: typeof option.stock === 'number' ? option.stock : (option.stock[store] ?? 0),
  };
}

function portfolioOffer(drink: Drink, option: DrinkOption, index: number): Offer {
  return {
    optionId: Number(`${PORTFOLIO_ID}${drink.id}${index}`),
    merchantId: PORTFOLIO_ID,
    drink,
    option,
    price: cents(option.price * WHOLESALE_SHARE),
    originalPrice: undefined,
    initialStock: BOTTLES_PER_CASE * 20,
  };
}

const byOptionId = new Map(offers.map(offer => [String(offer.optionId), offer]));
const drinksById = new Map(DRINKS.map(drink => [drink.id, drink]));

export function offerOf(optionId: string): Offer | undefined {
  return byOptionId.get(optionId);
}

export function drinkOf(productId: string): Drink | undefined {
  return drinksById.get(productId);
}

/** The chain as a whole sells what its stores sell. */
export function sellersOf(merchantId: string): string[] {
  return merchantId === CHAIN_ID ? STORE_IDS : [merchantId];
}

export function offersOf(drink: Drink, merchantIds: readonly string[]): Offer[] {
  return offers.filter(offer => offer.drink === drink && merchantIds.includes(offer.merchantId));
}

export function isWholesale(offer: Offer): boolean {
  return offer.merchantId === PORTFOLIO_ID;
}
