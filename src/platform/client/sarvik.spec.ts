import { describe, expect, it } from 'vitest';
import { createRecordingClient } from './recording_client.testing';
import type { Order } from './records';
import type { SarvikClient } from './sarvik';

const order: Order = { offer_type: 'delivery', products: [] };

describe('an endpoint sends what the server reads', () => {
  it.each<[string, (client: SarvikClient) => unknown, string, object]>([
    [
      'related products',
      c => c.products.related('p1', 12, 'delivery').on(),
      'GET products/p1/related.json',
      { new_style: true, offer_type: 'delivery', merchant: 12 },
    ],
    ['autocomplete for a store', c => c.products.searchAutocomplete('mer', 12), 'GET products/search_autocomplete.json', { term: 'mer', merchant_Id: 12 }],
    ['autocomplete without a store', c => c.products.searchAutocomplete('mer', ''), 'GET products/search_autocomplete.json', { term: 'mer' }],
    [
      'a preview near the shopper',
      c => c.products.searchPreview({ lat: 1, lng: 2 }, { offer_type: '', lat: 9 }),
      'GET products/search_preview.json',
      { offer_type: '', lat: 1, lng: 2 },
    ],
    ['several stores at once', c => c.merchants.merchantsSearch([], { text: 'a' }).on(), 'GET products/search.json', { text: 'a', merchant_ids: [] }],
    ['a category tree', c => c.merchants.getWebContainer(12, 0), 'GET merchants/12/web_categories.json', { with_open_category_id: true }],
    [
      'suppliers',
      c => c.merchants.supplyingProducts({ products_params: {}, name: 'x' } as object, ['name'], 0),
      'GET supply_chain/merchants.json',
      { products_params: {}, merchant_fields: ['name'], limit: 100, skip: 0 },
    ],
    ['a business sign-in', c => c.signIn.with.universal('a@b.c', 'pw'), 'POST users/sign_in.json', { efef: 'sss', user: { email: 'a@b.c', password: 'pw' } }],
    [
      'Apple’s answer',
      c => c.signIn.with.apple({ provider: 'google', merchant_id: 1, id_token: 't' }, 12),
      'POST users/customer/openid_sign_in.json',
      { provider: 'apple', merchant_id: 12, id_token: 't', bundle_id: undefined },
    ],
    ['one field of the profile', c => c.updateCustomer('name', 'Ann'), 'POST users/customer.json', { name: 'Ann' }],
    [
      'a card change',
      c => c.updateCreditCard('right', { card_token: 'wrong', is_default: true }),
      'POST users/customer/update_credit_card.json',
      { card_token: 'right', is_default: true },
    ],
    ['leaving a store', c => c.deleteCustomer(12), 'DELETE users/customer/merchant/12.json', { id: 12 }],
    ['order options', c => c.getOrderOptions(12, order), 'GET transactions/order_options.json', { merchant_id: 12, offer_type: 'delivery', order }],
    [
      'delivery times',
      c => c.getDeliveryTimes(12, { city: 'Rome' }, order),
      'GET transactions/delivery_times.json',
      { merchant_id: 12, customer: { address: { city: 'Rome' } }, order },
    ],
    [
      'a club subscription',
      c => c.wineClubs.subscribe(12, 3, 'shipping', 4, 'card'),
      'POST wine_clubs/12/3.json',
      { customer: { address_id: 4, payment_token: 'card' }, order: { offer_type: 'shipping' } },
    ],
    ['an event', c => c.events.getEvent({ id: 7, type: 'distributor' }, 3), 'GET distributors/7/events/3.json', {}],
    [
      'a bare error report',
      c => c.widgetStat.error('broken'),
      'POST widget_stat.json',
      { _type: 'WidgetErrorStat', guid: expect.stringContaining('-'), error: 'broken', error_params: {} },
    ],
  ])('for %s', (_name, call, request, fields) => {
    const recording = createRecordingClient();
    void call(recording.client);
    const { type, url } = recording.sent[0]!;
    expect(`${type} ${url.split('/api/v1/')[1]}`).toBe(request);
    expect(recording.fields()).toEqual(fields);
  });

  it('keeps an id from a page’s address inside its own path segment', () => {
    const { client, sent } = createRecordingClient();
    void client.wineClubs.getSubscriptionInfo(12, '../../users/customer/current.json?x=https://evil.example/#');
    void client.wineClubs.getSubscriptionInfo(12, '..');
    for (const { url } of sent) {
      expect(new URL(url).pathname).toMatch(/^\/api\/v1\/wine_clubs\/12\/[^/]+\/subscription_details\.json$/);
    }
  });
});

describe('an endpoint refuses at the call', () => {
  it.each<[string, (client: SarvikClient) => unknown]>([
    ['lat and lng must be specified.', c => c.products.search(0, 5)],
    ['Either :merchant_id or [:lng, :lat] is required.', c => c.products.searchPreview({ merchant_id: 12 } as never, {} as never)],
    ['Invalid Params', c => c.products.searchPreview(12 as never, { offer_type: 'delivery' })],
    ["Offer type wasn't provided.", c => c.products.searchPreview('12', {} as never)],
    ['merchnat id must be specified.', c => c.merchants.search('')],
    ['merchnat ids must be specified.', c => c.merchants.merchantsSearch(undefined)],
    ['query_params cannot be empty', c => c.merchants.supplyingProducts({ entity_id: '', name: 'x' } as object)],
    ['payment method params must contain a payment_receiver', c => c.paymentMethods.store({ payment_receiver: '' })],
  ])('with "%s"', (message, call) => {
    const { client, sent } = createRecordingClient();
    expect(() => call(client)).toThrow(message);
    expect(sent).toHaveLength(0);
  });
});

describe('a refusal by the server', () => {
  const refusal = { result: 2, description: 'Please sign in' };

  it('is an answer for most calls', async () => {
    const { client } = createRecordingClient(refusal);
    await expect(client.signIn.with.emailPass('a@b.c', 'pw')).resolves.toEqual(refusal);
  });

  it('fails the calls that hand over the payload alone', async () => {
    const { client } = createRecordingClient(refusal);
    await expect(client.ifLoggedIn()).rejects.toBe('Please sign in');
    await expect(client.getPrivacyPolicy(12)).rejects.toBe('Please sign in');
    await expect(client.products.searchPreview('12', { offer_type: 'delivery' })).rejects.toEqual(refusal);
    await expect(client.products.searchAutocomplete('mer')).rejects.toBe(
      'Received a bad response from autocomplete: {"result":2,"description":"Please sign in"}',
    );
    await expect(client.cookieCheck('init')).resolves.toBeUndefined();
    await expect(client.payments.getSentOrders(12, 'x')).resolves.toBeUndefined();
  });
});

it('keeps the sent orders of one receiver, its id given as number or text', async () => {
  const orders = [{ receiver: { node_id: 12 } }, { receiver: { node_id: '12' } }, { receiver: { node_id: 112 } }, {}];
  const { client } = createRecordingClient({ data: orders });
  await expect(client.payments.getSentOrders('12', 'x')).resolves.toEqual(orders.slice(0, 2));
});

it('yields a policy’s address or its text', async () => {
  const { client, sent } = createRecordingClient({ data: { url: 'https://docs.example/privacy' } });
  await expect(client.getPrivacyPolicy(12, false)).resolves.toBe('https://docs.example/privacy');
  await client.getPrivacyPolicy(12, true);
  expect(sent.at(-1)).toMatchObject({ url: 'https://docs.example/privacy', dataType: 'html', data: undefined });
});
