import { describe, expect, it } from 'vitest';
import { CartModel } from './cart_model';
import { ProductModel } from './product_model';

const bottle = { num_of_base_units: 1, unit_name: 'Bottle', plural_unit_name: 'Bottles' };
const dozen = { num_of_base_units: 12, unit_name: 'Case', plural_unit_name: 'Cases' };

function line(optionId: number, quantity: number, units = [bottle, dozen]) {
  return { name: 'Barolo', option_id: optionId, quantity, merchants: [{ product_options: [1, 2].map(id => ({ option_id: id, units_of_measure: units })) }] };
}

describe('CartModel', () => {
  it('is empty without a record', () => {
    const cart = new CartModel();
    expect(cart).toMatchObject({ firstProduct: undefined, stockUnitsSummary: [], hasDiscounts: false });
    expect(cart.isEmpty()).toBe(true);
  });

  it.each([
    { lines: [line(1, 24)], summary: [{ unit: 'Cases', count: 2 }] },
    { lines: [line(1, 2), line(1, 3)], summary: [{ unit: 'Bottles', count: 5 }] },
    {
      lines: [line(1, 12), line(1, 1), line(2, 7)],
      summary: [
        { unit: 'Case', count: 1 },
        { unit: 'Bottle', count: 1 },
      ],
    },
    { lines: [line(1, 1, [])], summary: [{ unit: 'Item', count: 1 }] },
    { lines: [line(1, 4, [])], summary: [{ unit: 'Items', count: 4 }] },
  ])('says how much of an option it holds: $summary', ({ lines, summary }) => {
    expect(new CartModel({ products: lines }).stockUnitsSummaryByOption({ option_id: 1 })).toEqual(summary);
  });

  it('finds the options of a product, each once', () => {
    const cart = new CartModel({ products: [line(1, 1), line(1, 2), line(2, 1), { ...line(2, 1), name: 'Chablis' }] });
    const ids = (wanted?: number[]) => cart.getProductOptionsInCart(cart.firstProduct!, wanted).map(option => option.option_id);
    expect(ids()).toEqual([1, 2]);
    expect(ids([2])).toEqual([2]);
    expect(cart.isInCart(cart.firstProduct!, [3])).toBe(false);
  });

  it('finds a vintage that is called otherwise than the product, and whose id came as text', () => {
    const vintage = { option_id: '8', option_display_data: { name: 'Barolo 2016' } };
    const card = new ProductModel({ name: 'Barolo', merchants: [{ product_options: [{ option_id: 7 }, { option_id: 8 }] }] });
    const cart = new CartModel({ products: [{ name: 'Barolo', quantity: 1, option: vintage }] });
    expect(cart.getProductOptionsInCart(card, card.optionIds)).toEqual([vintage]);
  });
});
