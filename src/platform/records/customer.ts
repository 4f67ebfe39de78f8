import { dataOf, type ApiResult } from '../client/json_requests';
import type { ApiResponse } from '../client/api_response';
import type { Address, CreditCard, CustomerUser } from '../client/records';
import { orderFormOf, type BusinessEntity, type OrderForm } from './order_customer';
import { PaymentMethod } from './payment_method';
import { sameId } from './same_id';
import { sarvikObjects } from './sarvik_objects';
import { signInWith, type SignInData, type SignInType } from './sign_in';
import type { Id } from './product_records';

export type EntityType = 'customer' | 'retailer' | 'distributor';

export interface NewUser {
  email: string;
  name: string;
  phone_number?: string;
  country_code?: string;
  date_of_birth?: unknown;
  password?: string;
  password_confirmation?: string;
}

/** The payment method chosen for the order in progress, set by the checkout. */
export interface CardChoice {
  type: 'nonce' | 'token' | null;
  val: string | null;
  last_4: string | null;
  remember: boolean | null;
}

type WithCards = { customer_user?: CustomerUser & { credit_cards?: CreditCard[] } } | undefined;
type WithAddresses = ApiResponse<{ addresses?: Address[] }>;
type MerchantInfo = { store_credits?: unknown; referral_coupon?: unknown } | undefined;

const NO_ADDRESS = { state: '', city: '', street_address: '', zipcode: '', apt: '' };
const CREATION_FAILED = 'Failed creating a new user: ';

/**
 * The shopper, or a business user who orders on account. Operations change the object from each reply; who holds
 * it announces the change.
 */
export class Customer {
  name: string | null = null;
  /** The id of the sign-in; `customer_id` names the profile. */
  id: Id | null = null;
  image: string | null = null;
  default_address: Address = {};
  billing_address: Address = {};
  deliveryAddresses: Address[] = [];
  allAddresses: Address[] = [];
  billingAddresses: Address[] = [];
  creditCards: PaymentMethod[] = [];
  email: string | null = null;
  phone_number: string | null = null;
  date_of_birth: unknown = null;
  customer_id: Id | null = null;
  loggedIn: Record<string, boolean> = { user: false, facebook: false, google: false };
  /** The payment gateway's token. */
  client_token: string | null = null;
  cardChoice: CardChoice = { type: null, val: null, last_4: null, remember: null };
  error: unknown = null;
  storeCredits: unknown = null;
  referralProgram: unknown = null;
  entityType: EntityType = 'customer';
  rawEntity: BusinessEntity = {};
  /** Marks the object also where it arrives as plain data. */
  sarvikCustomer = true;
  /** The store and kind of a business user who signed in universally. */
  declare merchant?: unknown;
  declare type?: 'MerchantAppUser';

  // ---- Making customers

  static sendLoginToken({ phone_number }: { phone_number?: string }): Promise<unknown> {
    if (!phone_number) throw new Error("Must include the user's phone number");
    return succeed(window.Sarvik.sendLoginToken(undefined, undefined, phone_number), 'Failed sending a new code to the user: ');
  }

  static logIn(type: SignInType, data: SignInData, merchantId: Id, packageName?: string): Promise<Customer> {
    return dataOf(signInWith(type, data, merchantId, packageName), reply => reply).then(({ customer_user, merchant_app_user } = {}) => {
      const customer = new Customer();
      if (type !== 'universal') return customer.getUserDetails(customer_user, type, merchantId);
      const { name, email, merchant } = merchant_app_user ?? {};
      return Object.assign(customer, { name, email, merchant, type: 'MerchantAppUser' as const });
    });
  }

  static generateCustomer(customer: Customer): OrderForm {
    return orderFormOf(customer);
  }

  /** The methods as the server sends them. */
  static getPaymentMethods(merchantId: Id): Promise<unknown> {
    return succeed(window.Sarvik.paymentMethods.list(merchantId), 'Failed getting payment methods: ');
  }

  static fromEntity(entity: BusinessEntity, entityType: EntityType): Customer {
    const { name = null, email = null, phone: phone_number = null } = entity;
    return Object.assign(new Customer(), { name, email, phone_number, entityType, rawEntity: entity });
  }

  static async forgotPassword(email: string, merchantId: Id): Promise<ApiResponse> {
    return window.Sarvik.sendPassword(email, merchantId);
  }

  static createUser(user: NewUser, merchantId: Id): Promise<Customer> {
    requireFields(user, ['email', 'name', 'password', 'password_confirmation']);
    const { email, name, phone_number, date_of_birth, password, password_confirmation } = user;
    return newCustomer(
      window.Sarvik.signUp(email, name, phone_number!, { ...NO_ADDRESS }, date_of_birth, password!, password_confirmation!, merchantId),
      merchantId,
    );
  }

  /** Texts the code that `createUserWithToken` takes. */
  static initUserWithToken(user: NewUser): Promise<unknown> {
    requireFields(user, ['email', 'name', 'phone_number', 'country_code']);
    return succeed(window.Sarvik.sendLoginToken(user.email, user.name, user.phone_number!, user.country_code), CREATION_FAILED);
  }

  static createUserWithToken(user: NewUser, token: string, merchantId: Id): Promise<Customer> {
    requireFields(user, ['email', 'name', 'phone_number', 'country_code']);
    const { email, name, phone_number, country_code, date_of_birth } = user;
    return newCustomer(window.Sarvik.signUpWithToken(email, name, phone_number!, country_code, date_of_birth, token, merchantId), merchantId);
  }

  /** Fails with null when nobody is signed in. */
  static async fromCookie(merchantId: Id): Promise<Customer> {
    const { customer_user } = await dataOf(window.Sarvik.Customer.getCurrentCustomerUser(), () => null);
    return new Customer().getUserDetails(customer_user, 'user', merchantId);
  }

  // ---- The customer's details

  setUserInClient(user: CustomerUser | null | undefined, cards?: PaymentMethod[]): void {
    if (!user) return;
    this.id = user.id;
    this.email = user.email ?? null;
    const info = user.customer_info;
    if (info) {
      this.image = info.image ?? null;
      this.name = info.name ?? null;
      this.deliveryAddresses = info.addresses ?? [];
      this.billingAddresses = info.billing_addresses ?? [];
      this.#joinAddresses();
      this.default_address = info.default_address ?? {};
      this.billing_address = info.billing_address ?? {};
      this.phone_number = info.phone_number ?? null;
      this.date_of_birth = info.date_of_birth ?? null;
      this.customer_id = info.id;
    }
    if (cards) this.creditCards = cards;
    this.error = null;
  }

  /** Refreshes the customer in the background; every failure leaves it as it is. */
  currentUser(merchantId: Id): void {
    dataOf(window.Sarvik.Customer.getCurrentCustomerUser())
      .then(({ customer_user }) => this.getUserDetails(customer_user, 'user', merchantId))
      .catch(() => undefined);
  }

  /** The shopper is signed in by now, so whatever can't be read here must not undo that. */
  async getUserDetails(user: CustomerUser | undefined, signInWay: string, merchantId: Id): Promise<this> {
    const details = await dataOf(window.Sarvik.userDetails()).catch(() => undefined);
    const cards = details && (await dataOf(window.Sarvik.paymentMethods.list(merchantId)).catch(() => undefined));
    this.setUserInClient(details?.customer_user ?? user, recordsOf(cards));
    if (details) this.client_token = details.Token;
    this.loggedIn[signInWay] = true;
    return this;
  }

  async userDetails(): Promise<ApiResponse> {
    return window.Sarvik.userDetails();
  }

  async updateCustomer(field: string, value: unknown): Promise<unknown> {
    const data = await dataOf(window.Sarvik.updateCustomer(field, value), reply => reply);
    this.setUserInClient(data?.customer_user);
    return data;
  }

  isLoggedIn(): boolean {
    return this.isLoggedInWith() !== 'none';
  }

  isLoggedInWith(): string {
    return Object.keys(this.loggedIn).find(way => this.loggedIn[way]) ?? 'none';
  }

  /** Whoever holds the customer then replaces it. */
  async logOut(): Promise<ApiResponse> {
    return window.Sarvik.signOut();
  }

  async deleteCustomer(merchantId: Id): Promise<ApiResponse> {
    return window.Sarvik.deleteCustomer(merchantId);
  }

  async getMerchantRelatedInfo(merchantId: Id): Promise<MerchantInfo> {
    const { data } = await window.Sarvik.getMerchantRelatedInfo(merchantId);
    this.storeCredits = data?.store_credits;
    this.referralProgram = data?.referral_coupon;
    return data;
  }

  async associateToMerchant(merchantId: Id, pushToken?: string): Promise<unknown> {
    return (await window.Sarvik.associateToMerchant(merchantId, pushToken)).data;
  }

  // ---- Addresses

  setAddress(address: Address, field: 'default_address' | 'billing_address'): void {
    const { street, ...copy } = address;
    this[field] = street === undefined ? copy : { ...copy, street_address: copy.street_address || street };
  }

  deleteDeliveryAddress(id: Id): Promise<WithAddresses> {
    return this.#takeDeliveryAddresses(window.Sarvik.deleteDeliveryAddress(id));
  }

  deleteBillingAddress(id: Id): Promise<WithAddresses> {
    return this.#takeBillingAddresses(window.Sarvik.deleteBillingAddress(id));
  }

  editDeliveryAddress(id: Id, changes: Address): Promise<WithAddresses> {
    return this.#takeDeliveryAddresses(window.Sarvik.editDeliveryAddress(id, changes));
  }

  editBillingAddress(id: Id, changes: Address): Promise<WithAddresses> {
    return this.#takeBillingAddresses(window.Sarvik.editBillingAddress(id, changes));
  }

  /** `params` holds flags, such as whether the address becomes the default. */
  addDeliveryAddress(address: Address, params?: object): Promise<WithAddresses> {
    return this.#takeDeliveryAddresses(window.Sarvik.addDeliveryAddress(address, params));
  }

  addBillingAddress(address: Address, params?: object): Promise<WithAddresses> {
    return this.#takeBillingAddresses(window.Sarvik.addBillingAddress(address, params));
  }

  async #takeDeliveryAddresses(request: PromiseLike<WithAddresses>): Promise<WithAddresses> {
    const reply = await request;
    if (reply.result !== 0) return reply;
    this.deliveryAddresses = reply.data?.addresses ?? [];
    this.setAddress(this.deliveryAddresses.find(address => address.default) ?? {}, 'default_address');
    this.setAddress(this.deliveryAddresses.find(address => address.default_billing_address) ?? {}, 'billing_address');
    this.#joinAddresses();
    return reply;
  }

  async #takeBillingAddresses(request: PromiseLike<WithAddresses>): Promise<WithAddresses> {
    const reply = await request;
    if (reply.result !== 0) return reply;
    this.billingAddresses = reply.data?.addresses ?? [];
    this.setAddress(this.billingAddresses.find(address => address.default) ?? {}, 'billing_address');
    this.#joinAddresses();
    return reply;
  }

  #joinAddresses(): void {
    this.allAddresses = [...this.deliveryAddresses, ...this.billingAddresses];
  }

  // ---- Cards

  /** Takes the nonce of a card form, or what another gateway's form gave. */
  addCreditCard(card: string | { payment_gateway: string; payment_receiver: string }): Promise<ApiResponse> {
    return typeof card === 'object' && card.payment_gateway
      ? this.#takeCards(window.Sarvik.paymentMethods.store({ ...card }), cards => cards)
      : this.#takeCards(window.Sarvik.addCreditCard(card as string), data => data?.customer_user?.credit_cards);
  }

  async #takeCards<Data>(request: ApiResult<Data>, cardsOf: (data: Data | undefined) => unknown[] | undefined): Promise<ApiResponse> {
    const reply = await request;
    if (reply.result !== 0) return reply;
    this.creditCards = recordsOf(cardsOf(reply.data));
    return reply;
  }

  /** Shown at once, and taken back when the server refuses. */
  async setDefaultCard(token: string): Promise<WithCards> {
    const before = this.creditCards.map(card => card.default);
    this.#markDefault(card => sameId(card.token, token));
    try {
      const { data, description } = await window.Sarvik.updateCreditCard(token, { is_default: true });
      const user = (data as WithCards)?.customer_user;
      if (!user) throw new Error(description ?? 'The server did not change the default card.');
      this.setUserInClient(user, recordsOf(user.credit_cards));
      return data;
    } catch (error) {
      this.#markDefault((_, index) => before[index]);
      throw error;
    }
  }

  #markDefault(isDefault: (card: PaymentMethod, index: number) => boolean | undefined): void {
    this.creditCards.forEach((card, index) => (card.default = isDefault(card, index)));
  }

  currentCardDetails(): PaymentMethod | undefined {
    const { val } = this.cardChoice;
    if (!val) throw new Error('No Card Selected');
    return this.creditCards.find(card => sameId(card.token, val));
  }
}

function requireFields(user: NewUser, fields: (keyof NewUser)[]): void {
  if (fields.some(field => !user[field])) throw new Error(`Must include ${fields.join(', ')}`);
}

function recordsOf(cards: unknown[] | null | undefined): PaymentMethod[] {
  return (cards ?? []).map(card => new PaymentMethod(card));
}

/** Signing up signs in as well. */
async function newCustomer(signUp: ApiResult<{ customer_user: CustomerUser }>, merchantId: Id): Promise<Customer> {
  const { customer_user } = await succeed(signUp, CREATION_FAILED);
  return new Customer().getUserDetails(customer_user, 'user', merchantId);
}

/** The payload, or a failure whose text ends with the server's. */
function succeed<Data>(request: ApiResult<Data>, failure: string): Promise<Data> {
  return dataOf(request, ({ description = '' }) => failure + description);
}

declare module './sarvik_objects' {
  interface SarvikObjects {
    Customer?: typeof Customer;
  }
}

export function installCustomer(): void {
  sarvikObjects().Customer = Customer;
}
