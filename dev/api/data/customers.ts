export interface Address {
  id: number;
  title?: string;
  recipient_name?: string;
  street_address?: string;
  apt?: string;
  city?: string;
  state?: string;
  zipcode?: string;
  country_code?: string;
  delivery_note?: string;
  place_id?: string;
  full_address?: string;
  manual_address?: boolean;
  default?: boolean;
  default_billing_address?: boolean;
}

export interface Card {
  token: string;
  bin: string;
  card_type: string;
  cardholder_name: string;
  expiration_month: number;
  expiration_year: string;
  last_4: string;
  default: boolean;
  payment_gateway: string;
  /** The one store that can charge it, where that has a gateway of its own. */
  receiver?: string;
  /** The state of a bank account. */
  verification_status?: 'unverified' | 'verified';
}

export interface Customer {
  id: number;
  email: string;
  password: string;
  name: string;
  phone_number: string;
  date_of_birth: string | null;
  addresses: Address[];
  billing_addresses: Address[];
  cards: Card[];
  /** The credit in dollars, as staff entered it. */
  store_credit: number;
  favorites: string[];
  promotional_channels: string[];
}

function card(token: string, card_type: string, last_4: string, isDefault: boolean): Card {
  return { token, bin: card_type === 'Visa' ? '411111' : '555555', card_type, cardholder_name: 'Ada Merlot', expiration_month: 7, expiration_year: '2029', last_4, default: isDefault, payment_gateway: 'braintree' };
}

/** The first is the one that the guide for newcomers names: shopper@example.com with the password wine1234. */
export const CUSTOMERS: Customer[] = [
  {
    id: 7001,
    email: 'shopper@example.com',
    password: 'wine1234',
    name: 'Ada Merlot',
    phone_number: '2125550142',
    date_of_birth: '1986-04-12',
    addresses: [
      { id: 8001, title: 'Home', recipient_name: 'Ada Merlot', street_address: '225 W 83rd St', apt: '9C', city: 'New York', state: 'NY', zipcode: '10024', country_code: 'US', default: true, default_billing_address: true },
      { id: 8002, title: 'Office', recipient_name: 'Ada Merlot', street_address: '77 Sands St', apt: '4', city: 'Brooklyn', state: 'NY', zipcode: '11201', country_code: 'US' },
    ],
    billing_addresses: [{ id: 8003, title: 'Billing', recipient_name: 'Ada Merlot', street_address: '225 W 83rd St', apt: '9C', city: 'New York', state: 'NY', zipcode: '10024', country_code: 'US', default: true }],
    cards: [card('card_visa_1881', 'Visa', '1881', true), card('card_mc_4444', 'MasterCard', '4444', false), { ...card('card_visa_1020', 'Visa', '1020', true), payment_gateway: 'stripe', receiver: '102_merchant' }],
    store_credit: 12.5,
    favorites: ['1001', '1020', '5001'],
    promotional_channels: ['email', 'push_notification'],
  },
  {
    id: 7002,
    email: 'new@example.com',
    password: 'wine1234',
    name: 'Bruno Keller',
    phone_number: '2015550188',
    date_of_birth: null,
    addresses: [],
    billing_addresses: [],
    cards: [],
    store_credit: 0,
    favorites: [],
    promotional_channels: ['email'],
  },
];
