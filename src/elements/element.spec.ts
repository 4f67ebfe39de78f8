import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { defineElements, type ElementContent, type MountedElement } from './element';
import { IS_LOADING, IS_SKETCHED } from './element_interfaces';

/** Stands for the module application: remembers what each element was given. */
const mounted: { host: HTMLElement; content: ElementContent; inputs: Map<string, unknown>; isDestroyed: boolean }[] = [];
let prepare = vi.fn(async () => mount);

function mount(host: HTMLElement, content: ElementContent): MountedElement {
  const component = { host, content, inputs: new Map(content.inputs), isDestroyed: false };
  mounted.push(component);
  return {
    getInput: name => component.inputs.get(name),
    setInput: (name, value) => void component.inputs.set(name, value),
    destroy: () => void (component.isDestroyed = true),
  };
}

const TAG = 'ov-elements.search-box';
type SearchBox = HTMLElement & { merchantId?: unknown; shopPage?: unknown };

async function show(element: Element): Promise<(typeof mounted)[number]> {
  document.body.append(element);
  await vi.waitFor(() => expect(mounted).not.toHaveLength(0));
  return mounted.at(-1)!;
}

describe('custom elements', () => {
  // Names can be defined once per window, so this one stands in the page before that happens.
  const early = document.createElement(TAG) as SearchBox;
  early.merchantId = 7;
  early.setAttribute('shop-page', '/shop');
  document.body.append(early);

  beforeEach(() => {
    defineElements(() => prepare());
  });

  afterEach(() => {
    document.body.replaceChildren();
    mounted.length = 0;
    prepare = vi.fn(async () => mount);
  });

  it('takes over what the page set before the names were defined', async () => {
    const { inputs } = await show(early);
    expect([...inputs]).toEqual([
      ['merchantId', 7],
      ['shopPage', '/shop'],
    ]);
    early.merchantId = 8;
    expect(inputs.get('merchantId')).toBe(8);
  });

  it('reads attributes as text, and a removed one as null', async () => {
    const element = document.createElement(TAG) as SearchBox;
    element.setAttribute('merchant-id', '42');
    const { inputs } = await show(element);
    expect(inputs.get('merchantId')).toBe('42');
    element.removeAttribute('merchant-id');
    expect(element.merchantId).toBeNull();
  });

  it('dispatches outputs on the element alone, and none while it is out of the page', async () => {
    const element = document.createElement(TAG);
    const heard = vi.fn();
    element.addEventListener('chosen', heard);
    document.body.addEventListener('chosen', () => heard('bubbled'));
    const { content } = await show(element);
    content.emit('chosen', { id: 1 });
    element.remove();
    content.emit('chosen', { id: 2 });
    expect(heard).toHaveBeenCalledOnce();
    expect(heard.mock.calls[0]![0]).toMatchObject({ detail: { id: 1 }, bubbles: false, cancelable: false });
  });

  it('keeps its component when it is moved, and gets a new one when it comes back later', async () => {
    const element = document.createElement(TAG);
    const first = await show(element);
    document.body.prepend(element);
    await new Promise(resolve => setTimeout(resolve, 30));
    expect(first.isDestroyed).toBe(false);

    element.remove();
    await vi.waitFor(() => expect(first.isDestroyed).toBe(true));
    document.body.append(element);
    await vi.waitFor(() => expect(mounted).toHaveLength(2));
  });

  it('is not drawn when it left the page while its component was being fetched', async () => {
    const element = document.createElement(TAG);
    document.body.append(element);
    element.remove();
    await prepare.mock.results[0]!.value;
    expect(mounted).toHaveLength(0);
    await show(element);
    expect(mounted).toHaveLength(1);
  });

  it('asks again for its component when its sketch is clicked', async () => {
    vi.spyOn(console, 'error').mockReturnValue();
    const element = document.createElement(TAG);
    prepare.mockImplementationOnce(async () => {
      element.setAttribute(IS_LOADING, IS_SKETCHED);
      throw new Error('no line');
    });
    document.body.append(element);
    await vi.waitFor(() => expect(console.error).toHaveBeenCalled());
    element.click();
    await vi.waitFor(() => expect(mounted).toHaveLength(1));
    expect(element.hasAttribute(IS_LOADING)).toBe(false);
  });
});
