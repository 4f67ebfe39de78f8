import { type Drink } from './drink.ts';

export const SPIRITS: Drink[] = [
  {
    id: '5001', name: 'Ransom Hollow Small Batch Bourbon', brand: 'Ransom Hollow', view: 'spirits', kind: 'bourbon', type: 'Bourbon', country: 'United States', region: 'Kentucky', abv: 47,
    rating: [4.6, 133], badge: 'Best seller', wholesale: true, staffPick: 'The one behind our own counter.',
    description: 'Caramel, cherry and baking spice. Neat, or in an Old Fashioned.',
    look: { shape: 'square', glass: '#b5651d', label: '#f3e9d2', ink: '#2d1b0e', accent: '#8d2b0b' },
    modifiers: [{ id: 'engrave', title: 'Engraving', fee: 15 }, { id: 'wrap', title: 'Gift wrap', fee: 5 }],
    options: [{ size: '750 ml', price: 44.99, was: 49.99, stock: 40 }, { size: '1.75 L', price: 84.99, stock: 9 }, { size: '375 ml', price: 24.99, stock: 16 }],
  },
  {
    id: '5002', name: 'Ransom Hollow Single Barrel 12 Years', brand: 'Ransom Hollow', view: 'spirits', kind: 'bourbon', type: 'Bourbon', country: 'United States', region: 'Kentucky', abv: 55.1, rating: [4.9, 21],
    description: 'Barrel 418, chosen by our buyers. Leather, maple, black pepper.',
    look: { shape: 'square', glass: '#8a3f10', label: '#1b1b1b', ink: '#e6c27a', accent: '#e6c27a' },
    options: [{ size: '750 ml', price: 129.99, stock: 1 }],
  },
  {
    id: '5003', name: 'Mill Street Straight Rye', brand: 'Mill Street Distilling', view: 'spirits', kind: 'whiskey', type: 'Rye Whiskey', country: 'United States', region: 'Pennsylvania', abv: 45, rating: [4.3, 36], wholesale: true,
    description: 'Dill, pepper and orange peel. Manhattan material.',
    look: { shape: 'spirit', glass: '#a4571c', label: '#dfe8e0', ink: '#22423a', accent: '#b5402a' },
    options: [{ size: '750 ml', price: 38.99, stock: 22 }],
  },
  {
    id: '5004', name: 'Glen Corvannoch 12 Years', brand: 'Glen Corvannoch', view: 'spirits', kind: 'scotch', type: 'Single Malt Scotch', country: 'Scotland', region: 'Speyside', abv: 43, rating: [4.5, 74], wholesale: true,
    description: 'Orchard fruit, malt and a little sherry.',
    look: { shape: 'spirit', glass: '#c9822b', label: '#f9f5ea', ink: '#14342b', accent: '#9b2226' },
    options: [{ size: '750 ml', price: 62.99, was: 69.99, stock: 18 }, { size: '50 ml', price: 7.99, stock: 40 }],
  },
  {
    id: '5005', name: 'Port Skerra Peated', brand: 'Port Skerra', view: 'spirits', kind: 'scotch', type: 'Single Malt Scotch', country: 'Scotland', region: 'Islay', abv: 46, rating: [4.4, 39],
    description: 'Bonfire on the beach: smoke, brine and lemon.',
    look: { shape: 'squat', glass: '#6d7f3c', label: '#ffffff', ink: '#1e2d24', accent: '#5f7c6b' },
    options: [{ size: '750 ml', price: 74.99, stock: 8, limit: 2 }],
  },
  {
    id: '5006', name: 'Kiyose Harmony Blended Whisky', brand: 'Kiyose', view: 'spirits', kind: 'whiskey', type: 'Japanese Whisky', country: 'Japan', region: 'Nagano', abv: 43, rating: [4.7, 26],
    description: 'Honey, sandalwood and green tea. Highly allocated.',
    look: { shape: 'square', glass: '#d29a4a', label: '#faf7f2', ink: '#33272a', accent: '#a4243b' },
    options: [{ size: '750 ml', price: 98, stock: 0, limit: 0 }],
  },
  {
    id: '5007', name: 'Juniper & Rye London Dry Gin', brand: 'Juniper & Rye', view: 'spirits', kind: 'gin', type: 'Gin', country: 'England', region: 'London', abv: 43, rating: [4.4, 57], wholesale: true,
    description: 'Juniper first, then coriander and pink grapefruit.',
    look: { shape: 'spirit', glass: '#bfe3e0', label: '#ffffff', ink: '#0b4f6c', accent: '#5aa9a3' },
    options: [{ size: '750 ml', price: 33.99, stock: 30 }, { size: '1 L', price: 41.99, stock: 12 }],
  },
  {
    id: '5008', name: 'Wildmeadow Botanical Gin', brand: 'Wildmeadow', view: 'spirits', kind: 'gin', type: 'Gin', country: 'United States', region: 'Oregon', abv: 42, rating: [4.2, 20],
    description: 'Lavender, cucumber and spruce tips.',
    look: { shape: 'squat', glass: '#d5c6e0', label: '#f7f0ff', ink: '#4a2c6d', accent: '#8bb174' },
    options: [{ size: '750 ml', price: 36.49, was: 39.99, stock: 14 }],
  },
  {
    id: '5009', name: 'Sierra Dormida Blanco Tequila', brand: 'Sierra Dormida', view: 'spirits', kind: 'tequila', type: 'Tequila', country: 'Mexico', region: 'Jalisco', abv: 40, rating: [4.5, 92], badge: 'Margarita season', wholesale: true,
    description: 'Cooked agave, lime and white pepper, nothing added.',
    look: { shape: 'squat', glass: '#e4f1ee', label: '#f8f4e3', ink: '#006d77', accent: '#e29578' },
    options: [{ size: '750 ml', price: 42.99, stock: 34 }, { size: '1.75 L', price: 79.99, stock: 6 }],
  },
  {
    id: '5010', name: 'Sierra Dormida Añejo Tequila', brand: 'Sierra Dormida', view: 'spirits', kind: 'tequila', type: 'Tequila', country: 'Mexico', region: 'Jalisco', abv: 40, rating: [4.7, 31],
    description: 'Two years in oak: butterscotch, agave and cinnamon.',
    look: { shape: 'squat', glass: '#cf8f3c', label: '#2b2d42', ink: '#f8f4e3', accent: '#e29578' },
    options: [{ size: '750 ml', price: 64.99, stock: 11 }],
  },
  {
    id: '5011', name: 'Abuelo Tomás Espadín Mezcal', brand: 'Abuelo Tomás', view: 'spirits', kind: 'mezcal', type: 'Mezcal', country: 'Mexico', region: 'Oaxaca', abv: 45, rating: [4.3, 24],
    description: 'Earth-roasted agave, smoke and orange.',
    look: { shape: 'spirit', glass: '#dce5d3', label: '#d4a373', ink: '#283618', accent: '#9c2c16' },
    options: [{ size: '750 ml', price: 49.99, stock: 9 }],
  },
  {
    id: '5012', name: 'Northpine Vodka', brand: 'Northpine', view: 'spirits', kind: 'vodka', type: 'Vodka', country: 'Finland', region: 'Lapland', abv: 40, rating: [4.1, 68], wholesale: true,
    description: 'Barley and glacier water, filtered through birch charcoal.',
    look: { shape: 'spirit', glass: '#dbeaf2', label: '#0a2342', ink: '#ffffff', accent: '#9ad1d4' },
    options: [{ size: '750 ml', price: 24.99, stock: 60 }, { size: '1.75 L', price: 42.99, was: 47.99, stock: 20 }, { size: '50 ml', price: 2.49, stock: 100 }],
  },
  {
    id: '5013', name: 'Isla Calabaza Aged Rum 8 Years', brand: 'Isla Calabaza', view: 'spirits', kind: 'rum', type: 'Rum', country: 'Dominican Republic', region: 'Cibao', abv: 40, rating: [4.4, 45], wholesale: true,
    description: 'Molasses, tobacco and dried banana.',
    look: { shape: 'squat', glass: '#7b3f14', label: '#f2cc8f', ink: '#3d405b', accent: '#81b29a' },
    options: [{ size: '750 ml', price: 31.99, stock: 26 }],
  },
  {
    id: '5014', name: 'Maison Aubrelle Cognac VSOP', brand: 'Maison Aubrelle', view: 'spirits', kind: 'cognac', type: 'Cognac', country: 'France', region: 'Cognac', abv: 40, rating: [4.6, 29],
    description: 'Apricot, vanilla and old books.',
    look: { shape: 'squat', glass: '#a34a16', label: '#f7ead0', ink: '#241a12', accent: '#c8963e' },
    options: [{ size: '750 ml', price: 57.99, stock: 10 }],
  },
  {
    id: '5015', name: 'Amaro Vettalba', brand: 'Distilleria Vettalba', view: 'spirits', kind: 'liqueur', type: 'Liqueur', country: 'Italy', region: 'Abruzzo', abv: 30, rating: [4.5, 33], staffPick: '',
    description: 'Gentian, bitter orange and mint. After dinner, on ice.',
    look: { shape: 'spirit', glass: '#2a150d', label: '#e9d8a6', ink: '#9b2226', accent: '#005f73' },
    options: [{ size: '750 ml', price: 34.49, stock: 17 }],
  },
  {
    id: '5016', name: 'Rosso Fontarella Sweet Vermouth', brand: 'Fontarella', view: 'spirits', kind: 'vermouth', type: 'Vermouth', country: 'Italy', region: 'Piedmont', abv: 16, rating: [4.3, 14],
    description: 'Vanilla, wormwood and red fruit for a proper Negroni.',
    look: { shape: 'bordeaux', glass: '#3a1410', label: '#ffffff', ink: '#c1121f', accent: '#c1121f' },
    options: [{ size: '750 ml', price: 19.99, stock: 25 }],
  },
  {
    id: '5017', name: 'Negroni Trio', brand: 'Hearth & Vine', view: 'spirits', kind: 'combo', type: 'Gift Set', country: 'United States', region: 'New York', rating: [4.8, 11], badge: 'Save $6',
    description: 'Gin, vermouth and amaro, with the recipe on a card.',
    look: { shape: 'spirit', glass: '#d7263d', label: '#fff4e0', ink: '#1b1b1e', accent: '#f46036' }, components: ['5007', '5016', '5015'],
    modifiers: [
      { id: 'red', title: 'Red ribbon', fee: 0, selector_id: 7, selector_title: 'Ribbon' }, { id: 'gold', title: 'Gold ribbon', fee: 2, selector_id: 7, selector_title: 'Ribbon' },
      { id: 'card', title: 'Handwritten card', fee: 1.5 }, { id: 'glasses', title: 'Two rocks glasses', fee: 18 },
      { id: 'oranges', title: 'Two oranges', fee: 2.5 }, { id: 'engrave', title: 'Engraved box', fee: 12 },
    ],
    options: [{ size: 'Three bottles', price: 82.47, was: 88.47, stock: 7 }],
  },
];

export const MIXERS: Drink[] = [
  {
    id: '7001', name: 'Cinchona Tonic Water', brand: 'Pale Harbour', view: 'mixers', kind: 'mixers', type: 'Tonic', country: 'England', region: 'Cornwall', rating: [4.3, 50],
    description: 'Dry, with real quinine. Half the sugar.',
    look: { shape: 'slimcan', glass: '#cfe8ef', label: '#ffffff', ink: '#12355b', accent: '#f2b632' },
    options: [{ size: '4 Pack 6.8 oz can', price: 5.99, stock: 80 }],
  },
  {
    id: '7002', name: 'Firebrand Ginger Beer', brand: 'Firebrand', view: 'mixers', kind: 'mixers', type: 'Ginger Beer', country: 'Jamaica', region: 'Kingston', rating: [4.6, 71],
    description: 'Hot. For mules, or on its own.',
    look: { shape: 'longneck', glass: '#8a5a2b', label: '#f6bd60', ink: '#5f0f40', accent: '#9a031e' },
    options: [{ size: '4 Pack 12 oz bottle', price: 7.99, was: 8.99, stock: 60 }],
  },
  {
    id: '7003', name: 'Orange & Cardamom Bitters', brand: 'Apothecary Row', view: 'mixers', kind: 'mixers', type: 'Bitters', country: 'United States', region: 'New York', abv: 40, rating: [4.8, 16], staffPick: 'Two dashes in an Old Fashioned. Thank us later.',
    description: 'Seville orange peel, cardamom and gentian.',
    look: { shape: 'squat', glass: '#5c2e12', label: '#fdf0d5', ink: '#003049', accent: '#c1121f' },
    options: [{ size: '100 ml', price: 14.99, stock: 22 }],
  },
  {
    id: '7004', name: 'Yukigane Junmai Ginjo', brand: 'Yukigane', view: 'mixers', kind: 'sake', type: 'Sake', country: 'Japan', region: 'Niigata', abv: 15.5, rating: [4.5, 13],
    description: 'Melon, rice and snow water. Serve it cold.',
    look: { shape: 'flute', glass: '#bcd8e6', label: '#ffffff', ink: '#1d1d1d', accent: '#bc002d' },
    options: [{ size: '720 ml', price: 36.99, stock: 10 }, { size: '300 ml', price: 17.99, stock: 12 }],
  },
];

export const GIFTS: Drink[] = [
  {
    id: '9001', name: 'Gift Card', brand: 'Hearth & Vine', view: 'gifts', kind: 'gift_card', type: 'Gift Card',
    description: 'Sent by e-mail, good in every store and online.',
    look: { shape: 'card', glass: '#6d1f2f', label: '#f6efe0', ink: '#6d1f2f', accent: '#c9a227' },
    options: [{ size: '$25', price: 25, stock: 1000 }, { size: '$50', price: 50, stock: 1000 }, { size: '$100', price: 100, stock: 1000 }],
  },
  {
    id: '9002', name: 'Oak Two-Bottle Gift Box', brand: 'Hearth & Vine', view: 'gifts', kind: 'glassware', type: 'Accessories',
    description: 'A sliding lid, wood wool and a ribbon. Bottles not included.',
    look: { shape: 'box', glass: '#c89b6a', label: '#f6efe0', ink: '#5a3a1e', accent: '#8a5a2b' },
    options: [{ size: 'Two bottles', price: 14, stock: 25 }],
  },
];
