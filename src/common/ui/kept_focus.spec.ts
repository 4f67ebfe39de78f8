import { beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { keepFocus } from './kept_focus';

beforeAll(() => {
  keepFocus();
  vi.spyOn(document, 'hasFocus').mockReturnValue(true);
});

beforeEach(() => {
  document.body.innerHTML = '<button id="other"></button><form ng-version="1"><p><button id="pay">Pay</button></p></form>';
  // This browser draws nothing.
  vi.spyOn(Element.prototype, 'getClientRects').mockReturnValue([{}] as unknown as DOMRectList);
});

const pay = () => document.querySelector<HTMLButtonElement>('#pay')!;
const active = () => document.activeElement;

it('a button that was locked for an answer has the focus again, unless the shopper is elsewhere', async () => {
  pay().focus();
  pay().blur();
  pay().disabled = true;
  expect(active()).toBe(document.body);
  await Promise.resolve();
  pay().disabled = false;
  await vi.waitFor(() => expect(active()).toBe(pay()));

  pay().disabled = true;
  document.querySelector<HTMLElement>('#other')!.focus();
  pay().disabled = false;
  await new Promise(resolve => setTimeout(resolve, 50));
  expect(active()).toBe(document.querySelector('#other'));
});

it('a button that moves with its row keeps the focus', async () => {
  pay().focus();
  // Browsers tell of it while the row is still there.
  pay().blur();
  document.querySelector('form')!.append(document.createElement('hr'), document.querySelector('p')!);
  await vi.waitFor(() => expect(active()).toBe(pay()));
});

it('a field that the shopper has left free stays without the focus when something is drawn beside it', async () => {
  const field = document.createElement('input');
  document.querySelector('p')!.append(field);
  field.focus();
  field.blur();
  await Promise.resolve();
  pay().remove();
  await new Promise(resolve => setTimeout(resolve, 50));
  expect(active()).toBe(document.body);
});

it('what is around takes the focus of what has left, or stays locked', async () => {
  pay().focus();
  pay().remove();
  await vi.waitFor(() => expect(active()).toBe(document.querySelector('p')));

  document.querySelector('p')!.innerHTML = '<button id="pay"></button>';
  pay().focus();
  pay().blur();
  pay().disabled = true;
  await vi.waitFor(() => expect(active()).toBe(document.querySelector('p')), { timeout: 2000 });
  pay().disabled = false;
  await vi.waitFor(() => expect(active()).toBe(pay()));
});

it('what comes in the place of the step before is read next, but no other button is pressed by a second Enter', async () => {
  const root = document.querySelector('form')!;
  root.innerHTML = '<nav></nav><section><button id="pay"></button></section><footer></footer>';
  pay().focus();
  const next = document.createElement('article');
  next.textContent = 'Next';
  document.querySelector('section')!.replaceWith(document.createElement('aside'), next);
  await vi.waitFor(() => expect(active()).toBe(document.querySelector('article')));

  root.innerHTML = '<p><button id="pay"></button></p>';
  pay().focus();
  pay().replaceWith(document.createElement('button'));
  await vi.waitFor(() => expect(active()).toBe(document.querySelector('p')));
});
