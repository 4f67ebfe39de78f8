import { type Drink } from './drink.ts';

export const BEERS: Drink[] = [
  {
    id: '3001', name: 'Harbor Fog Hazy IPA', brand: 'Saltbox Brewing', view: 'beer', kind: 'beer', type: 'IPA', country: 'United States', region: 'Maine', abv: 6.7,
    rating: [4.4, 120], badge: 'Fresh this week', wholesale: true, staffPick: 'Canned on Tuesday, on our shelf by Friday.',
    description: 'Mango, pine and a soft, cloudy body.',
    look: { shape: 'can', glass: '#f2a541', label: '#264653', ink: '#fdf6e3', accent: '#e76f51' },
    options: [{ size: '4 Pack 16 oz can', price: 16.99, stock: 48 }, { size: '16 oz can', price: 4.49, stock: 60 }],
  },
  {
    id: '3002', name: 'Lamplighter Pilsner', brand: 'Saltbox Brewing', view: 'beer', kind: 'beer', type: 'Lager', country: 'United States', region: 'Maine', abv: 4.8, rating: [4.2, 54],
    description: 'Crackers, meadow flowers, a clean bitter snap.',
    look: { shape: 'can', glass: '#f4e285', label: '#1d3557', ink: '#f1faee', accent: '#e63946' },
    options: [{ size: '6 Pack 12 oz can', price: 12.99, was: 14.99, stock: 72 }, { size: '12 Pack 12 oz can', price: 22.99, stock: 30 }],
  },
  {
    id: '3003', name: 'Old Quarry Stout', brand: 'Old Quarry', view: 'beer', kind: 'beer', type: 'Stout', country: 'Ireland', region: 'Cork', abv: 4.3, rating: [4.3, 41], wholesale: true,
    description: 'Espresso, dark chocolate and a creamy head.',
    look: { shape: 'longneck', glass: '#2b1a12', label: '#0f0f0f', ink: '#f0dfb8', accent: '#b08d57' },
    options: [{ size: '6 Pack 12 oz bottle', price: 11.49, stock: 40 }],
  },
  {
    id: '3004', name: 'Abdij Sint-Arno Tripel', brand: 'Abdij Sint-Arno', view: 'beer', kind: 'beer', type: 'Belgian Ale', country: 'Belgium', region: 'Flanders', abv: 9, rating: [4.7, 66],
    description: 'Honey, clove and ripe pear. Pour slowly.',
    look: { shape: 'longneck', glass: '#5a3416', label: '#f6e7c1', ink: '#6b1d1d', accent: '#c69214' },
    options: [{ size: '4 Pack 11.2 oz bottle', price: 15.99, stock: 24 }, { size: '750 ml', price: 12.99, stock: [6, 3, 0] }],
  },
  {
    id: '3005', name: 'Weisshorn Hefeweizen', brand: 'Brauhaus Weisshorn', view: 'beer', kind: 'beer', type: 'Wheat Beer', country: 'Germany', region: 'Bavaria', abv: 5.4, rating: [4.5, 38],
    description: 'Banana, clove and bread dough in a tall glass.',
    look: { shape: 'longneck', glass: '#6b4423', label: '#ffffff', ink: '#1b5fa7', accent: '#f0c34e' },
    options: [{ size: '16.9 oz bottle', price: 3.79, stock: 80 }],
  },
  {
    id: '3006', name: 'Orchard Fence Dry Cider', brand: 'Orchard Fence', view: 'beer', kind: 'cider', type: 'Cider', country: 'United States', region: 'Hudson Valley', abv: 6.2, rating: [4.1, 29],
    description: 'Tart apples from eight old varieties, no sugar added.',
    look: { shape: 'can', glass: '#c7d36f', label: '#fefae0', ink: '#606c38', accent: '#bc4b51' },
    options: [{ size: '4 Pack 12 oz can', price: 11.99, stock: 36 }],
  },
  {
    id: '3007', name: 'Tangerine Dream Gose', brand: 'Second Shift Ales', view: 'beer', kind: 'beer', type: 'Sour', country: 'United States', region: 'New York', abv: 4.5, rating: [3.9, 18],
    description: 'Salted citrus, gently sour.',
    look: { shape: 'can', glass: '#ff8c42', label: '#fff1e6', ink: '#c9184a', accent: '#ffd166' },
    options: [{ size: '4 Pack 16 oz can', price: 15.49, was: 17.99, stock: 20 }],
  },
  {
    id: '3008', name: 'Cerveza Playa Serena', brand: 'Playa Serena', view: 'beer', kind: 'beer', type: 'Lager', country: 'Mexico', region: 'Sinaloa', abv: 4.5, rating: [3.8, 140], badge: 'Best seller', wholesale: true,
    description: 'Light, cold, with a wedge of lime.',
    look: { shape: 'longneck', glass: '#e7c55a', label: '#ffffff', ink: '#0a4d8c', accent: '#f2c14e' },
    options: [{ size: '6 Pack 12 oz bottle', price: 10.99, stock: 90 }, { size: '12 Pack 12 oz bottle', price: 19.99, stock: 45 }],
  },
  {
    id: '3009', name: 'Night Ferry Imperial Porter', brand: 'Second Shift Ales', view: 'beer', kind: 'beer', type: 'Porter', country: 'United States', region: 'New York', abv: 10.2, rating: [4.6, 12],
    description: 'Aged a winter in whiskey barrels: molasses, vanilla, smoke.',
    look: { shape: 'can', glass: '#3d2c2e', label: '#0b132b', ink: '#f4d58d', accent: '#bf0603' },
    options: [{ size: '16 oz can', price: 7.99, stock: 0 }],
    isUnlisted: true,
  },
  {
    id: '3010', name: 'Daybreak Non-Alcoholic Pale Ale', brand: 'Daybreak', view: 'beer', kind: 'beer', type: 'Non-Alcoholic', country: 'United States', region: 'Vermont', abv: 0.4, rating: [4, 47],
    description: 'All the hops, none of the morning after.',
    look: { shape: 'can', glass: '#f9dc5c', label: '#e8f0f2', ink: '#3185fc', accent: '#ef5b5b' },
    options: [{ size: '6 Pack 12 oz can', price: 11.99, stock: 54 }],
  },
  {
    id: '3011', name: 'Lemon Grove Hard Seltzer', brand: 'Lemon Grove', view: 'beer', kind: 'can', type: 'Hard Seltzer', country: 'United States', region: 'California', abv: 5, rating: [3.6, 31],
    description: 'Real lemon juice and bubbles, 100 calories.',
    look: { shape: 'slimcan', glass: '#fff3b0', label: '#ffffff', ink: '#2a9d8f', accent: '#ffd60a' },
    options: [{ size: '8 Pack 12 oz can', price: 17.99, stock: 33 }],
  },
  {
    id: '3012', name: 'Fjällbäck Amber Lager', brand: 'Fjällbäck Bryggeri', view: 'beer', kind: 'beer', type: 'Lager', country: 'Sweden', region: 'Jämtland', abv: 5.2, rating: [4.1, 9],
    description: 'Toffee, rye bread and mountain water.',
    look: { shape: 'longneck', glass: '#7a3b12', label: '#20504f', ink: '#ffe8c2', accent: '#e09f3e' },
    options: [{ size: '6 Pack 11.2 oz bottle', price: 13.49, stock: [12, 0, 6] }],
  },
];
