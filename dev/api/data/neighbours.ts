import { address } from './merchants.ts';

const BAR = 'Drinking Places (Alcoholic Beverages)';
const RESTAURANT = 'Restaurants and Other Eating Places';
const LIQUOR_STORE = 'Beer, Wine, and Liquor Stores';

type Place = [id: number, name: string, merchant_type: string, street: string, city: string, state: string, zipcode: string, latitude: number, longitude: number, opening: string, closing: string];

const PLACES: Place[] = [
  [811, 'The Quiet Tap', BAR, '441 Amsterdam Ave', 'New York', 'NY', '10024', 40.7851, -73.9768, '16:00', '02:00'],
  [812, 'Osteria Nona', RESTAURANT, '2340 Broadway', 'New York', 'NY', '10024', 40.7877, -73.9765, '12:00', '23:00'],
  [813, 'Columbus Corner Wines', LIQUOR_STORE, '403 Columbus Ave', 'New York', 'NY', '10024', 40.7817, -73.9757, '11:00', '22:00'],
  [814, 'Verdigris', BAR, '2190 Broadway', 'New York', 'NY', '10024', 40.7822, -73.9805, '17:00', '01:00'],
  [815, 'Museum Mile Cellar', LIQUOR_STORE, '960 Lexington Ave', 'New York', 'NY', '10021', 40.7692, -73.9641, '10:00', '21:00'],
  [816, 'Little Anchor', RESTAURANT, '330 Bleecker St', 'New York', 'NY', '10014', 40.7331, -74.0037, '11:30', '22:30'],
  [817, 'Fifth & Union', BAR, '262 5th Ave', 'Brooklyn', 'NY', '11215', 40.6746, -73.9819, '15:00', '03:00'],
  [818, 'Slope Street Spirits', LIQUOR_STORE, '341 7th Ave', 'Brooklyn', 'NY', '11215', 40.6664, -73.982, '10:00', '22:00'],
  [819, 'The Pilot House', BAR, '86 River St', 'Hoboken', 'NJ', '07030', 40.7371, -74.0288, '16:00', '02:00'],
];

/** Bars, restaurants and stores around the chain's own, which pour or shelve some of its bottles and sell none online. */
export const NEIGHBOURS = PLACES.map(([id, name, merchant_type, street, city, state, zipcode, latitude, longitude, opening, closing]) => ({
  id,
  name,
  display_name: name,
  nickname: city,
  merchant_type,
  address: address([street, city, state, zipcode, latitude, longitude]),
  phone_number: `2125558${id}`,
  email: `hello@${name.toLowerCase().replace(/[^a-z]+/g, '-')}.example`,
  accept_orders: false,
  pickup: merchant_type !== BAR,
  delivery: merchant_type === RESTAURANT,
  shipping: false,
  business_hours: Object.fromEntries(['mon', 'tue', 'wed', 'thu', 'fri', 'sat', 'sun'].map(day => [day, day === 'mon' && merchant_type === BAR ? { opening: '00:00', closing: '00:00' } : { opening, closing }])),
}));
