import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { orvaliaWidget } from '../../platform/runtime/orvalia_widget';
import { readAddressAction } from './address_action';
import { type BaseActionsService } from './base_actions_service';
import { WidgetActionsService } from './widget_actions_service';

const postJSON = vi.fn();
const forwarded = () =>
  vi
    .mocked(window.postMessage)
    .mock.calls.map(([message]) => message as unknown as { type: string; data: { inner_data: { action: string; params: unknown } } })
    .map(({ type, data }) => [type, { action: data.inner_data.action, params: data.inner_data.params }]);

let actions: BaseActionsService;

beforeEach(() => {
  vi.stubGlobal('Sarvik', { postJSON });
  vi.spyOn(window, 'postMessage').mockReturnValue();
  vi.spyOn(console, 'debug').mockReturnValue();
  actions = new WidgetActionsService('Containers');
});

afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  vi.resetAllMocks();
});

it('leaves an action to the widget under its own name, and passes its values on', async () => {
  expect(await actions.performAction('product_page', { id: 5 })).toEqual({ id: 5 });
  expect(forwarded()).toEqual([['orvalia:Containers_performAction_request', { action: 'openProduct', params: { id: 5 } }]]);
  expect(orvaliaWidget().__currentWidgetName).toBe('Containers');
});

it('performs what the page has registered, and never sends back what the widget has sent', async () => {
  const openProduct = vi.fn();
  vi.spyOn(console, 'warn').mockReturnValue();
  actions.registerAction('openProduct', openProduct);
  const nested = [
    { type: 'open_product', params: { id: 5 } },
    { type: 'coupon', params: { coupon_name: 'TEN' } },
  ];
  await actions.performForwardedAction({ action: 'performNestedActions', params: { actions: nested } });
  expect(openProduct).toHaveBeenCalledOnce();
  expect(forwarded()).toEqual([]);
});

it('leaves to the widget what the page’s own elements ask for and it can’t do', async () => {
  const ofBanner = [{ type: 'add_to_cart', params: { product: { id: 5 }, quantity: 2 } }];
  await actions.performForwardedAction({ action: 'performNestedActions', params: { actions: ofBanner }, isFromOwnElements: true });
  expect(forwarded()).toEqual([['orvalia:Containers_performAction_request', { action: 'addToCart', params: { product: { id: 5 }, quantity: 2 } }]]);
});

it('reports an unknown name, letter case included, and goes on', async () => {
  const logged = vi.spyOn(console, 'error').mockReturnValue();
  expect(
    await actions.performActions([
      { type: 'Product_Page', params: { id: 5 } },
      { type: 'noAction', params: { text: 'a' } },
    ]),
  ).toEqual({ id: 5, text: 'a' });
  expect(logged).toHaveBeenCalledWith('Received unknown action Product_Page, with params {"id":5}');
});

it('performs nothing that lacks what it needs, and reads the rest in its form', async () => {
  const logged = vi.spyOn(console, 'error').mockReturnValue();
  const openURL = vi.fn();
  actions.registerAction('openURL', openURL);
  await actions.performActions([{ type: 'url' }, { type: 'url', params: { url: '/a', name: {}, openInSameWindow: '1' } }]);
  expect(openURL).toHaveBeenCalledExactlyOnceWith({ url: '/a', name: undefined, openInSameWindow: true });
  expect(logged).toHaveBeenCalledWith('Received unknown action url, with params {}');
});

describe('a chain', () => {
  it('hands the values of each action to the next, whose own win', async () => {
    actions.registerAction('openEvent', async () => ({ coupon_name: 'FROM_EVENT', id: 1 }));
    await actions.performActions([
      { type: 'openEvent', params: { event_id: 9 } },
      { type: 'useCoupon', params: { id: 2 } },
    ]);
    expect(forwarded()).toEqual([['orvalia:Containers_performAction_request', { action: 'useCoupon', params: { coupon_name: 'FROM_EVENT', id: 2 } }]]);
    expect(await actions.performActions(undefined)).toEqual({});

    // "Later, nothing" is an answer too: the next action starts from its own values.
    actions.registerAction('changeMerchant', () => Promise.resolve());
    expect(
      await actions.performActions([
        { type: 'changeMerchant', params: { merchant_id: 3 } },
        { type: 'noAction', params: { id: 4 } },
      ]),
    ).toEqual({ id: 4 });
  });

  it('posts a form and uses what the server answers', async () => {
    document.body.innerHTML = '<input id="email" value="a@b.example">';
    postJSON.mockResolvedValue({ result: 0, data: { coupon: { name: 'WELCOME' } } });
    const post = {
      endpoint_url: 'newsletter/sign_up.json',
      post_data: { list: { type: 'constant', value: 7 }, email: { type: 'selector', value: '#email' }, phone: { type: 'selector', value: '#phone' } },
      transform_success: { coupon_name: '{{ response_data.coupon.name }}{{response_data.constructor.name}}', kept: { text: '{{ response_data }}' } },
    };
    const result = await actions.performActions([{ type: 'post_to_url', params: post }, { type: 'noAction' }]);
    expect(postJSON).toHaveBeenCalledWith('newsletter/sign_up.json', { list: 7, email: 'a@b.example', phone: '' });
    expect(result).toMatchObject({ coupon_name: 'WELCOME', kept: { text: '{{ response_data }}' } });
  });

  it.each([
    [async () => ({ result: 1, description: 'Already signed up' }), 'Already signed up'],
    [async () => Promise.reject({ status: 0 }), 'Something bad happened, please try again.'],
  ])('tells the shopper of a refused form and ends', async (answer, message) => {
    postJSON.mockImplementation(answer);
    const chain = actions.performActions([{ type: 'postToURL', params: { endpoint_url: 'a.json' } }, { type: 'useCoupon' }]);
    await expect(chain).rejects.toBe(`Failed posting the request: ${message}`);
    expect(forwarded()).toEqual([['orvalia:Containers_performAction_request', { action: 'showMessage', params: { type: 'error', message } }]]);
  });

  it.each(['https://evil.example/a', 'a?next=http://evil.example', '../../users.json', '%2e%2e/users.json'])('never posts to %s', async endpoint_url => {
    await expect(actions.performAction('postToURL', { endpoint_url })).rejects.toThrow('Not a path of the API');
    expect(postJSON).not.toHaveBeenCalled();
  });
});

it.each([
  [{ action: 'product_page', params: { id: 5 } }, true],
  [{ action: 'performNestedActions', params: { actions: [{ type: 'useCoupon' }, { type: 'openEvent' }] } }, true],
  [
    {
      action: 'performNestedActions',
      params: { actions: [{ type: 'useCoupon' }, { type: 'perform_nested_actions', params: { actions: [{ type: 'post_to_url' }] } }] },
    },
    false,
  ],
  [{ action: 'postToURL', params: {} }, false],
  [{ action: 'url', params: { url: 'https://evil.example' } }, false],
  [{ action: 'showMessage', params: { type: 'info', message: 'Welcome' } }, true],
  [{ action: 'constructor' }, false],
  [null, false],
])('a link may carry %j: %s', (action, isAllowed) => {
  expect(readAddressAction(encodeURIComponent(JSON.stringify(action)))).toEqual(isAllowed ? action : undefined);
});

it("shows a link's message as it is written", () => {
  const link = encodeURIComponent('{"action":"showMessage","params":{"message":["<b style=\\"position:fixed\\">"]}}');
  expect(readAddressAction(link)?.params['message']).toBe('&#60;b style=&#34;position:fixed&#34;&#62;');
});
