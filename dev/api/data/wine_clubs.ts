function club(id: number, name: string, price: string, description: string) {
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
    addons: [{ id: 1, description: 'A wedge of cheese', active: true, is_delivery_fee: false, is_selectable: true, subtotal_amount: '12.00', tax_amount: '0.00', total_amount: '12.00' }],
    fulfillers: [
      { name: 'Hearth & Vine Upper West Side', address: { full_address: '418 Amsterdam Ave, New York, NY 10024' }, entity_str: '101_merchant' },
      { name: 'Hearth & Vine Park Slope', address: { full_address: '227 7th Ave, Brooklyn, NY 11215' }, entity_str: '102_merchant' },
    ],
  };
}

export const WINE_CLUBS = [
  club(601, 'The Explorer', '39.00', 'Two bottles a month from places you have not tried.'),
  club(602, 'The Cellar', '120.00', 'Three bottles that get better if you can wait.'),
  club(603, 'Bubbles Only', '65.00', 'Two sparkling wines, never the same twice.'),
];
