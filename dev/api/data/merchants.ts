/**
 * Who sells: three stores of one chain, the chain itself (wine clubs and gift cards belong to it),
 * and the portfolio site of one distributor.
 */
import { STATES } from '../../states.ts';

export const CHAIN_ID = '100';
export const STORE_IDS = ['101', '102', '103'];
export const PORTFOLIO_ID = '201';
export const DISTRIBUTOR = { id: 501, type: 'distributor', name: 'Northgate Wine & Spirits Distributors' };

/** Utah lets no bottle in by parcel. */
const PARCEL_STATES = STATES.filter(({ code }) => code !== 'UT').map(({ code }) => ({ state: code }));

type Place = [street: string, city: string, state: string, zipcode: string, latitude: number, longitude: number];

export interface Merchant {
  id: number;
  name: string;
  display_name: string;
  pickup: boolean;
  delivery: boolean;
  shipping: boolean;
  shipping_information: { locations: { state: string }[] };
  address: ReturnType<typeof address>;
  [field: string]: unknown;
}

const WEEK = ['sun', 'mon', 'tue', 'wed', 'thu', 'fri', 'sat'];

function hours(weekdays: [string, string], sunday: [string, string]) {
  return Object.fromEntries(WEEK.map(day => [day, { opening: (day === 'sun' ? sunday : weekdays)[0], closing: (day === 'sun' ? sunday : weekdays)[1] }]));
}

export function address([street_address, city, state, zipcode, lat, lng]: Place) {
  return {
    street_address,
    city,
    state,
    zipcode,
    full_address: `${street_address}, ${city}, ${state} ${zipcode}`,
    country_code: 'US',
    address_properties: { lat, lng },
    location: { type: 'Point', coordinates: [lng, lat] },
  };
}

const DEGREES_PER_MILE = 1 / 69;

/** Near, around and far: the outlines are rough, as hand-drawn ones are. */
function deliveryAreas(lat: number, lng: number) {
  const outline = (miles: number, east: number) => {
    const corners = Array.from({ length: 9 }, (_, corner) => {
      const angle = (corner * Math.PI) / 4;
      const reach = miles * DEGREES_PER_MILE * (corner % 3 === 1 ? 0.8 : 1);
      return [lng + (east * DEGREES_PER_MILE + reach * Math.cos(angle)) * 1.32, lat + reach * Math.sin(angle)];
    });
    return [corners];
  };
  return [
    { id: 1, coordinates: outline(1.6, 0), delivery_fee_type: 'flat', delivery_fee: 0, minimum_delivery: 0 },
    { id: 2, coordinates: outline(3, 4.5), delivery_fee_type: 'flat', delivery_fee: 5, minimum_delivery: 50 },
    { id: 3, coordinates: outline(3.4, -5), delivery_fee_type: 'pay_per_mile', base_fee: 3 },
  ];
}

function merchant(id: number, name: string, place: Place, more: Record<string, unknown>): Merchant {
  return {
    id,
    name,
    display_name: name,
    nickname: place[1],
    merchant_type: 'Beer, Wine, and Liquor Stores',
    onboarding_state: 'active',
    address: address(place),
    phone_number: '2125550' + id,
    email: `store${id}@hearthandvine.example`,
    display_email: 'hello@hearthandvine.example',
    website: 'https://hearthandvine.example',
    social_links: { instagram: 'https://instagram.com/hearthandvine.example', facebook: '' },
    accept_orders: true,
    pickup: true,
    delivery: true,
    shipping: true,
    allow_future_orders: true,
    allow_manual_address: true,
    business_hours: hours(['10:00', '21:00'], ['12:00', '18:00']),
    delivery_hours: hours(['12:00', '20:00'], ['12:00', '17:00']),
    delivery_areas: { areas: deliveryAreas(place[4], place[5]) },
    shipping_information: { locations: PARCEL_STATES },
    tip_config: { allow_pickup_tip: false, default_pickup_tip: 0, allow_delivery_tip: true, default_delivery_tip: 10, tip_levels: ['5', '10', '15'], allow_custom_tip: true, allow_cash_tip: false },
    allow_delivery_tip: true,
    wine_club: {
      enabled: true,
      is_live: true,
      name: 'The wine clubs',
      image: '{api}/pictures/banners/Two%20bottles%2C%20once%20a%20month.svg?width=1200&height=320',
      information:
        '<p>Your bottles wait at the store from the first of the month, or come to your door in its first week. You can stop whenever you like: the account page has a switch for it.</p><p>Members taste for nothing on Thursdays, and pay a tenth less for a second bottle of whatever was in the box.</p>',
    },
    referral_program: { enabled: true, amount: 10, percentage: false, title: 'Give $10, get $10', message: 'Invite a friend: you both get $10 off the next order.' },
    app_notification: null,
    allow_store_credit_use: true,
    user_defined_store_credit: true,
    minimum_store_credit_amount: 5,
    maximum_store_credit_amount: 100,
    allow_store_credit_use_with_discount: true,
    store_credit_points_mode: false,
    personalized_merchant_message: 'Please have a photo ID ready: we check every order.',
    current_payment_gateway_name: 'braintree',
    require_billing_address: false,
    assets: { campaign_logo_on_light_background: `{api}/pictures/logos/${id}.svg`, campaign_logo_on_dark_background: `{api}/pictures/logos/${id}.svg?dark` },
    storefront_info: { colors: { main_color: '#6d1f2f', alt_color: '#6d1f2f' } },
    app_info: {
      unified_link: `https://app.hearthandvine.example/${id}`,
      feature_path: `{api}/pictures/banners/_.svg?width=800&height=320&products=${id + 900},${id + 902}&tone=wine`,
    },
    ...more,
  };
}

const CHAIN = { id: 100, name: 'Hearth & Vine' };

export const MERCHANTS: Merchant[] = [
  merchant(100, 'Hearth & Vine', ['418 Amsterdam Ave', 'New York', 'NY', '10024', 40.7843, -73.9775], { aggregation_type: 'chain' }),
  merchant(101, 'Hearth & Vine Upper West Side', ['418 Amsterdam Ave', 'New York', 'NY', '10024', 40.7843, -73.9775], { aggregation_type: 'branch', chain: CHAIN }),
  merchant(102, 'Hearth & Vine Park Slope', ['227 7th Ave', 'Brooklyn', 'NY', '11215', 40.6703, -73.9785], {
    aggregation_type: 'branch',
    chain: CHAIN,
    shipping: false,
    // Its own: the chain's cards can't pay here.
    current_payment_gateway_name: 'stripe',
    business_hours: hours(['11:00', '22:00'], ['00:00', '00:00']),
  }),
  merchant(103, 'Hearth & Vine Hoboken', ['612 Washington St', 'Hoboken', 'NJ', '07030', 40.7448, -74.0282], { aggregation_type: 'branch', chain: CHAIN, delivery: false }),
  merchant(201, 'Northgate Portfolio', ['90 Commerce Rd', 'Secaucus', 'NJ', '07094', 40.7821, -74.0664], {
    merchant_type: 'distributor',
    inventory_owner: DISTRIBUTOR,
    email: 'orders@northgate.example',
    display_email: 'orders@northgate.example',
    pickup: false,
    shipping: false,
    wine_club: { enabled: false },
    referral_program: { enabled: false },
    current_payment_gateway_name: 'adyen',
    assets: { campaign_logo_on_light_background: '{api}/pictures/logos/201.svg', campaign_logo_on_dark_background: '{api}/pictures/logos/201.svg?dark' },
  }),
];
