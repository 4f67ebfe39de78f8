/** What a shop gives off for quantity: by the bottle, by the mixed case and, for a business, by the case. */
import { drinkOf, isWholesale, offersOf, type Offer } from './catalogue.ts';
import { share, type Cents } from './money.ts';
import { optionRecord, productRecord } from './product_record.ts';
import { type Shop } from './shop.ts';
import { money } from './totals.ts';

/** Wines that fill a mixed case together. */
const MIXED_CASE = ['1001', '1002', '1003', '1004', '1005', '1006'];
/** Percent off from so many bottles on, the best first. */
const BY_BOTTLE = [
  { from: 12, percent: 10 },
  { from: 6, percent: 5 },
];
const BY_CASE = [
  { from: 60, percent: 10 },
  { from: 36, percent: 5 },
  { from: 12, percent: 0 },
];

const BOTTLE = { unit_name: 'Bottle', plural_unit_name: 'Bottles', base_unit_name: 'Bottle', plural_base_unit_name: 'Bottles', num_of_base_units: 1 };
const CASE = { ...BOTTLE, unit_name: 'Case', plural_unit_name: 'Cases', num_of_base_units: 12 };

/** The price of one, with this many of it and of all mixed bottles in the cart. */
export function priceFor(offer: Offer, quantity: number, mixedBottles: number): Cents {
  const [steps, count] = isWholesale(offer) ? [BY_CASE, quantity] : isForMixedCase(offer) ? [BY_BOTTLE, mixedBottles] : [[], 0];
  return lowered(offer.price, steps.find(step => count >= step.from)?.percent ?? 0);
}

export function isForMixedCase({ drink, option, merchantId }: Offer): boolean {
  return MIXED_CASE.includes(drink.id) && option.size === '750 ml' && !isWholesale({ merchantId } as Offer);
}

function lowered(price: Cents, percent: number): Cents {
  return price - share(price, percent * 1000);
}

/** The flat list that a product's page groups. */
export function priceRulesOf(shop: Shop, offer: Offer, period: string) {
  if (isWholesale(offer)) return caseRules(offer, period);
  return isForMixedCase(offer) && period === 'current' ? [...bottleRules(offer), ...mixedRules(shop, offer.merchantId)] : [];
}

function caseRules(offer: Offer, period: string) {
  // Last month's list is kept for wines only.
  if (period === 'previous' && offer.drink.view !== 'wine') return [];
  const price = period === 'next' ? lowered(offer.price, 4) : offer.price;
  return BY_CASE.toReversed().map(({ from, percent }, index) => ({
    ...rule('Case discount', 1, index, `${from / 12} ${from === 12 ? 'case' : 'cases'}`, `${from} bottles`, lowered(price, percent)),
    app_actions: [{ type: 'addToCart', title: 'Add', params: { stock_unit: { ...CASE, quantity: 1 }, quantity: from, assortment_quantity: 12 } }],
  }));
}

function bottleRules(offer: Offer) {
  return BY_BOTTLE.toReversed().map(({ from, percent }, index) => ({
    ...rule('This wine', 1, index, `${from} bottles`, `${percent}% off`, lowered(offer.price, percent)),
    app_actions: [{ type: 'addToCart', title: `Add ${from}`, params: { quantity: from } }],
  }));
}

function mixedRules(shop: Shop, merchantId: string) {
  const wines = MIXED_CASE.flatMap(id => offersOf(drinkOf(id)!, [merchantId]).find(offer => isForMixedCase(offer) && shop.stockOf(offer) > 0) ?? []);
  return BY_BOTTLE.toReversed().flatMap(({ from, percent }) =>
    wines.map((wine, index) => ({
      ...rule('Mixed case', 2, index, wine.drink.name, `${percent}% off in a mix of ${from}`, lowered(wine.price, percent)),
      grouping_assortment_name: `Any ${from}`,
      app_actions: [
        {
          type: 'addToCart',
          title: 'Add',
          params: { product: productOf(shop, wine), stock_unit: { ...BOTTLE, quantity: from }, quantity: 1, assortment_quantity: 1 },
        },
      ],
    })),
  );
}

function productOf(shop: Shop, offer: Offer) {
  const option = optionRecord(shop, offer);
  const { id, name, images, views, merchants } = productRecord(shop, offer.drink, [offer.merchantId]);
  return { id, name, images, views, option, merchants: merchants.map(merchant => ({ ...merchant, product_options: [option] })) };
}

function rule(group: string, position: number, index: number, title: string, note: string, price: Cents) {
  return {
    grouping_name: group,
    grouping_position: position,
    sorting_position: index + 1,
    available: true,
    display_elements: { top_left: `<b>${title}</b>`, bottom_left: note, top_right: `<b>${money(price)}</b>`, bottom_right: 'per bottle' },
  };
}
