import { afterEach, describe, expect, it, vi } from 'vitest';
import { decodeAction, decodeAttribute } from './markup_attributes';
import { setElementProperty } from './set_element_property';

const base64 = (text: string) => btoa(String.fromCharCode(...new TextEncoder().encode(text)));

afterEach(() => vi.restoreAllMocks());

describe('attributes of merchants’ markup', () => {
  it('hold actions and properties', () => {
    expect(decodeAction(btoa('{"action":"openURL","params":{"url":"/shop"}}'))).toEqual({ action: 'openURL', params: { url: '/shop' } });
    expect(decodeAttribute(base64('{"attribute":"product","value":{"name":"Rosé"}}'))).toEqual({ attribute: 'product', value: { name: 'Rosé' } });
  });

  it('do nothing when nobody can read them', () => {
    vi.spyOn(console, 'error').mockReturnValue();
    expect(decodeAction('%')).toEqual({ action: 'noAction', params: null });
    expect(decodeAttribute('%')).toBeUndefined();
    expect(decodeAttribute(btoa('{"attribute":"title","value":"\xe9"}'))).toEqual({ attribute: 'title', value: 'é' });
  });
});

describe('setElementProperty', () => {
  it.each([
    ['ov-elements.product-item', 'product', { id: 1 }, true],
    ['ov-elements.product-item', 'innerHTML', '<img src=x onerror=alert(1)>', false],
    ['ov-elements.product-item', '__proto__', {}, false],
    ['p', 'textContent', 'Rosé', true],
    ['style', 'textContent', 'body { opacity: 0 }', false],
    ['p', 'innerHTML', '<b>x</b>', false],
    ['p', 'onclick', 'alert(1)', false],
    ['a', 'href', 'https://wines.example/', true],
    ['a', 'href', 'javascript:alert(1)', false],
  ])('of <%s>: %s', (tag, name, value, isAllowed) => {
    const warn = vi.spyOn(console, 'warn').mockReturnValue();
    const element = document.createElement(tag);
    const before = Object.getPrototypeOf(element) as object;
    setElementProperty(element, name, value);
    expect(Reflect.get(element, name) === value).toBe(isAllowed);
    expect(warn).toHaveBeenCalledTimes(isAllowed ? 0 : 1);
    expect(Object.getPrototypeOf(element)).toBe(before);
  });
});
