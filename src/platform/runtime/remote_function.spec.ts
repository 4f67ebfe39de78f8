import { beforeEach, describe, expect, it, vi } from 'vitest';
import { addListener, post } from './messages';
import { orvaliaWidget } from './orvalia_widget';
import { call, defineForwarder, notify, onCall, register } from './remote_function';

interface Posted {
  to: Window;
  origin: string;
  type: string;
  data: unknown;
}

const WIDGET_HOST = 'https://widgets.example';

let posted: Posted[];
let frames: Window[];

/** A merchant's page with two frames. What it posts is recorded; `hear` brings it a message. */
beforeEach(() => {
  document.body.innerHTML = '<iframe></iframe><iframe></iframe><iframe></iframe>';
  frames = Array.from(document.querySelectorAll('iframe'), frame => frame.contentWindow!);
  orvaliaWidget().iframes = frames.slice(0, 2).map(frame => ({ window: frame, origin: WIDGET_HOST }));
  posted = [];
  vi.spyOn(window, 'postMessage').mockImplementation(function (this: Window, message: unknown, origin: unknown) {
    posted.push({ to: this, origin: origin as string, ...(structuredClone(message) as { type: string; data: unknown }) });
  });
});

function hear(type: string, data?: unknown, source = frames[0]!, origin = WIDGET_HOST): void {
  window.dispatchEvent(new MessageEvent('message', { data: { type, data }, source, origin }));
}

/** The id of the request that the page posted last. */
const lastRequestId = () => (posted.at(-1)!.data as { request_id: string }).request_id;

let names = 0;
const newName = () => `function${++names}`;

describe('messages', () => {
  it.each([
    ['from a registered frame', true, () => [frames[0]!, WIDGET_HOST]],
    ['from the window itself', true, () => [window, window.origin]],
    ['from a registered frame that shows another site by now', false, () => [frames[0]!, 'https://evil.example']],
    ['from a window that is no frame of ours', false, () => [frames[2]!, WIDGET_HOST]],
  ] as [string, boolean, () => [Window, string]][])('%s are heard: %s', (_, isHeard, sender) => {
    const listener = vi.fn();
    const name = newName();
    addListener(name, listener);
    hear(`orvalia:${name}`, 'hello', ...sender());
    expect(listener).toHaveBeenCalledTimes(isHeard ? 1 : 0);
  });

  it.each([
    ['ORVALIA:', true],
    ['app://orvalia:', true],
    ['other:', false],
  ])('with the prefix "%s" are heard: %s', (prefix, isHeard) => {
    const listener = vi.fn();
    const name = newName();
    addListener(name, listener);
    hear(prefix + name);
    expect(listener).toHaveBeenCalledTimes(isHeard ? 1 : 0);
  });

  it('go to every frame, once and only to the origin that it was loaded from', () => {
    post('news', 1);
    expect(posted).toEqual(frames.slice(0, 2).map(to => ({ to, origin: WIDGET_HOST, type: 'orvalia:news', data: 1 })));
  });

  it('leave behind what cannot be copied', () => {
    post('news', { text: 'hello', click: () => undefined });
    expect(posted.map(({ data }) => data)).toEqual([{ text: 'hello' }, { text: 'hello' }]);
  });
});

describe('remote calls', () => {
  it('take the first answer, and no other', async () => {
    const answer = call('ask', 'question');
    expect(posted[0]).toMatchObject({ type: 'orvalia:ask_request', data: { inner_data: 'question' } });
    hear('orvalia:ask_response_0', 'of another call');
    hear(`orvalia:ask_response_${lastRequestId()}`, 'first');
    hear(`orvalia:ask_response_${lastRequestId()}_error`, 'late');
    await expect(answer).resolves.toBe('first');
  });

  it('fail with the reason that the other window gives', async () => {
    const answer = call('ask');
    hear(`orvalia:ask_response_${lastRequestId()}_error`, { status: 500 });
    await expect(answer).rejects.toEqual({ status: 500 });
  });

  it.each([
    ['a value', () => 7, '', 7],
    ['nothing', () => undefined, '', undefined],
    ['a promise', () => Promise.resolve(7), '', 7],
    ['a failing promise', () => Promise.reject('reason'), '_error', 'reason'],
    ['an exception', () => { throw new Error('broken'); }, '', undefined], // prettier-ignore
  ])('are answered when the handler gives %s', async (_, handler, suffix, data) => {
    vi.spyOn(console, 'error').mockReturnValue();
    const name = newName();
    register(name, handler);
    hear(`orvalia:${name}_request`, { request_id: 'a1' });
    await vi.waitFor(() => expect(posted[0]).toMatchObject({ type: `orvalia:${name}_response_a1${suffix}`, data }));
  });

  it('are answered to the own window only when both ends say so', () => {
    const [own, forFrames] = [newName(), newName()];
    register(own, () => 1, true);
    register(forFrames, () => 2);
    for (const name of [own, forFrames]) hear(`orvalia:${name}_request`, { request_id: 'a1' }, window, window.origin);
    expect(posted.map(({ to }) => to)).toEqual([window, ...frames.slice(0, 2)]);
  });

  it('go on when an observer fails', () => {
    const observer = vi.fn(() => {
      throw new Error('broken');
    });
    onCall('watched', observer);
    void call('watched', 1);
    expect(observer).toHaveBeenCalledWith(1);
    expect(posted).toHaveLength(2);
  });
});

describe('a forwarder', () => {
  it('asks the frames under an id of its own and hands their answer back', async () => {
    defineForwarder('relayed');
    hear('orvalia:relayed_request', { inner_data: 5, request_id: 'a1' });
    expect(posted[0]).toMatchObject({ type: 'orvalia:relayed_request', data: { inner_data: 5 } });
    expect(lastRequestId()).not.toBe('a1');
    hear(`orvalia:relayed_response_${lastRequestId()}`, 'answer', frames[1]);
    await vi.waitFor(() => expect(posted.at(-1)).toMatchObject({ type: 'orvalia:relayed_response_a1', data: 'answer' }));
  });

  it('passes an announcement on with one message for each frame, which nobody answers', () => {
    defineForwarder('changed');
    const listener = vi.fn();
    register('changed', listener);
    notify('changed', 'cart', true);
    expect(posted).toHaveLength(1);
    hear('orvalia:changed_request', posted.pop()!.data, window, window.origin);
    expect(listener).toHaveBeenCalledWith('cart');
    expect(posted.map(({ to, data }) => ({ to, data }))).toEqual(frames.slice(0, 2).map(to => ({ to, data: { inner_data: 'cart' } })));
  });

  it('only tells the frames what the window asks itself, where no answer of theirs could arrive', () => {
    defineForwarder('own');
    void call('own', 'cart', true);
    hear('orvalia:own_request', posted.pop()!.data, window, window.origin);
    expect(posted.map(({ data }) => data)).toEqual([{ inner_data: 'cart' }, { inner_data: 'cart' }]);
  });

  it('keeps quiet in a window without frames, where it would only hear itself', () => {
    defineForwarder('alone');
    orvaliaWidget().iframes = [];
    hear('orvalia:alone_request', { request_id: 'a1' }, window, window.origin);
    expect(posted).toEqual([]);
  });
});
