import { afterEach, describe, expect, it, vi } from 'vitest';
import { settings } from '../../../settings';
import { createRecordingClient } from './recording_client.testing';
import { createSarvik, installSarvik, type SarvikClient } from './sarvik';

const STAGING = 'https://api.staging.orvalia.example';
settings.apiHostStaging = STAGING;

const COMMON = ['api_key', 'sdk_guid', 'ov_request_guid', 'client_origin'];

function actAs(configuration: object | undefined): void {
  vi.stubGlobal('ovGlobalConfig', configuration);
}

afterEach(() => vi.unstubAllGlobals());

describe('a JSON call', () => {
  it('carries the common parameters last, with a new request GUID each time', () => {
    const { client, sent } = createRecordingClient();
    client.setClientOrigin('app://shop');
    void client.getJSON('check.json');
    void client.postJSON('check.json', { api_key: 'mine', b: 1 });

    const [first, second] = sent.map(({ data }) => data!);
    expect(Object.keys(first!)).toEqual(COMMON);
    expect(second).toMatchObject({ api_key: settings.defaultApiKey, b: 1, client_origin: 'app://shop', sdk_guid: window.ovGuid });
    expect(first!['ov_request_guid']).toMatch(/^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/);
    expect(first!['ov_request_guid']).not.toBe(second!['ov_request_guid']);
  });

  it('names first on whose behalf a business user acts, unless the caller does', () => {
    actAs({ actingAsEntity: { id: 7, entity_type: 'distributor' }, actorScope: 'user' });
    const { client, sent } = createRecordingClient();
    void client.getJSON('check.json', { a: 1, acting_as_entity: '8_merchant' }, true);
    expect(Object.entries(sent[0]!.data!)).toEqual([
      ['actor_scope', 'user'],
      ['acting_as_entity', '8_merchant'],
      ['a', 1],
    ]);
  });

  it.each([{ actorScope: 'user' }, { actingAsEntity: { id: 7, entity_type: 'distributor' }, actorScope: '' }])(
    'names nobody with half a configuration: %j',
    configuration => {
      actAs(configuration);
      const { client, sent } = createRecordingClient();
      void client.getJSON('check.json');
      expect(Object.keys(sent[0]!.data!)).toEqual(COMMON);
    },
  );
});

it('sends a relative path under the API and any other address as it is', () => {
  const { client, sent } = createRecordingClient();
  client.setAPIHostByOrigin('https://other.example');
  void client.getJSON('check.json');
  void client.getJSON('/check.json');
  void client._getHTTP('redirect?to=https://shop.example/');

  expect(sent.map(({ url }) => url)).toEqual([
    'https://other.example/api/v1/check.json',
    'https://other.example/api/v1//check.json',
    'redirect?to=https://shop.example/',
  ]);
  expect(sent[2]).toMatchObject({ type: 'GET', dataType: 'html', xhrFields: { withCredentials: false }, data: undefined });
});

it('chooses one of our hosts, and production for a stranger or a host that we have not', () => {
  const client = createSarvik();
  const hostFor = (name: string): string => {
    client.setAPIHost(name);
    return client.getAPIHost();
  };
  expect(hostFor('https://shop.example/?orvalia-staging#top')).toBe(STAGING);
  expect(hostFor(STAGING)).toBe(STAGING);
  expect(hostFor('https://shop.example/?orvalia-local')).toBe(settings.apiHostProduction);
  expect(hostFor('https://stranger.example')).toBe(settings.apiHostProduction);
  expect(client._getHostByQueryString('?a', true)).toBeUndefined();
});

it('names the chat socket after the kind of host', () => {
  const client = createSarvik();
  const socketFor = (origin: string): string => {
    client.setAPIHostByOrigin(origin);
    return client.getWebsocketPath();
  };
  expect(socketFor('https://api.staging.orvalia.example')).toBe('wss://api.staging.orvalia.example:8443/websocket');
  expect(socketFor('https://own.example')).toBe('wss://localhost:8443/websocket');
  expect(socketFor('http://own.example')).toBe('ws://own.example:3001/websocket');
});

describe('replaced members', () => {
  it('reroute what is built on them: endpoints see `_doJSON`, not `getJSON`', () => {
    const { client, sent } = createRecordingClient();
    client.getJSON = () => Promise.reject(new Error('not for endpoints'));
    const send = client._doJSON;
    const routed: string[] = [];
    client._doJSON = (method, url, data, bypass_key) => {
      routed.push(url);
      return send(method, url, data, bypass_key);
    };

    void client.merchants.getDetails('12');
    void client.products.list().on();
    void client.widgetStat.location(1, 2);

    expect(routed).toEqual(['merchants/12.json', 'products/list.json', 'widget_stat.json']);
    expect(sent).toHaveLength(3);
  });

  it('survive a second load of the script, as do members that others attached to a bare namespace', () => {
    const CartStore = class {};
    vi.stubGlobal('Sarvik', { CartStore });
    const client = installSarvik();
    expect(client).toBe(window.Sarvik);
    expect(client).toHaveProperty('CartStore', CartStore);

    client.setAPIKey('merchant');
    const replaced: SarvikClient['_performAjaxCall'] = () => Promise.resolve();
    client._performAjaxCall = replaced;
    expect(installSarvik()).toBe(client);
    expect(client.getAPIKey()).toBe('merchant');
    expect(client._performAjaxCall).toBe(replaced);
  });
});

describe('wrong use', () => {
  it('throws at the call and changes nothing', () => {
    const client = createSarvik();
    const guid = client.getGUID();
    const error = (message: string): object => expect.objectContaining({ name: 'OrvaliaSDKError', message });

    expect(() => client.init({ api_key: '' })).toThrow(error('init must be call with api_key'));
    expect(() => client.setGUID('')).toThrow(error('guid must be a non-empty string, got: '));
    expect(() => client.setAPIKey(7 as unknown as string)).toThrow(error('key must be a non-empty string, got: 7'));
    expect([client.getGUID(), client.getAPIKey()]).toEqual([guid, settings.defaultApiKey]);
  });
});

it('pages through a list with the caller’s own record', () => {
  const { client, sent } = createRecordingClient();
  const params = { text: 'merlot' };
  const page = client.SkippableMethod('products/list.json')(params).limit(20).skip(40).order('name ASC').limit(10);
  expect(sent).toHaveLength(0);
  void page.on();
  void page.skip(50).on();
  expect(sent).toHaveLength(2);
  expect(params).toMatchObject({ text: 'merlot', skip: 50, limit: 10, order: 'name ASC', api_key: settings.defaultApiKey });
});

it('compares result codes by number', () => {
  const { apiCodeMatch, API_ERROR } = createSarvik();
  expect(apiCodeMatch('14', API_ERROR.noDeliveryAttThisTime)).toBe(true);
  expect(apiCodeMatch(14, 'noDeliveryAttThisTime')).toBe(true);
  expect(apiCodeMatch('', API_ERROR.success)).toBe(false);
});
