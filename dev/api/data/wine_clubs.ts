function addon(id: number, description: string, price: number, more: { is_delivery_fee?: boolean; is_selectable?: boolean } = {}) {
  const tax = price * 0.08875;
  return {
    id,
    description,
    active: true,
    is_delivery_fee: false,
    is_selectable: false,
    subtotal_amount: price.toFixed(2),
    tax_amount: tax.toFixed(2),
    total_amount: (price + tax).toFixed(2),
    ...more,
  };
}

const DELIVERY = addon(1, 'Delivery Fee', 7.5, { is_delivery_fee: true });
const PLANS = [addon(2, 'The bottles alone', 0, { is_selectable: true }), addon(3, 'With a wedge of cheese', 12, { is_selectable: true })];

function club(id: number, name: string, price: string, description: string, more: Record<string, unknown> = {}) {
  return {
    id,
    name,
    description: `<p>${description}</p>`,
    image: `{api}/pictures/banners/${encodeURIComponent(name)}.svg?width=600&height=400`,
    amount: price,
    tax_amount: (Number(price) * 0.08875).toFixed(2),
    total_amount: (Number(price) * 1.08875).toFixed(2),
    display_amount: price,
    delivery_fee: '7.50',
    cycle: 'month',
    cycle_friendly_name: 'month',
    allow_pickup: true,
    limited_cycle_enabled: true,
    limited_cycle_options: [3, 6, 12],
    addons: [DELIVERY, ...PLANS],
    fulfillers: [
      { name: 'Hearth & Vine Upper West Side', address: { full_address: '418 Amsterdam Ave, New York, NY 10024' }, entity_str: '101_merchant' },
      { name: 'Hearth & Vine Park Slope', address: { full_address: '227 7th Ave, Brooklyn, NY 11215' }, entity_str: '102_merchant' },
    ],
    ...more,
  };
}

export const WINE_CLUBS = [
  club(601, 'The Explorer', '39.00', 'Two bottles a month from places you have not tried: a sheet of notes, a map, and one of them you would never have picked.'),
  club(602, 'The Cellar', '120.00', 'Three bottles that get better if you can wait.', { addons: [DELIVERY], limited_cycle_enabled: false }),
  // Says its period the other way, and comes by parcel.
  club(603, 'Bubbles Only', '65.00', 'Two sparkling wines, never the same twice.', { image: '', cycle_friendly_name: 'monthly', addons: [addon(4, 'Shipping Fee', 14.95)] }),
];
