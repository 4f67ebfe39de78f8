import { beforeEach, expect, it, vi } from 'vitest';
import { bringChoices, endOlderChoices, keepChoices, keptChoices } from './kept_choices';
import { SentOrderNote, PRODUCTS_OF } from '../look_for/sent_order_note';

const kind = `${PRODUCTS_OF}101`;
const kindOf102 = `${PRODUCTS_OF}102`;
const ofAnna = { kind, customerId: 7 };
const ofBen = { kind, customerId: 8 };
const ofNobody = { kind, customerId: undefined };

beforeEach(() => {
  sessionStorage.clear();
  localStorage.clear();
  vi.useFakeTimers({ now: 1000, toFake: ['Date'] });
});

it('keeps what was chosen for the order until it is placed, also hours ago in another tab, and brings nothing back when the next one is refused', () => {
  keepChoices(ofAnna, { coupon: 'WELCOME10', gift: { name: 'Clara' } });
  keepChoices(ofAnna, { coupon: undefined });
  expect(keptChoices(ofAnna)).toEqual({ gift: { name: 'Clara' } });

  vi.setSystemTime(2000);
  const note = new SentOrderNote(ofAnna);
  const sent = { customerId: 7, content: '', request: 1, guid: '', time: 2000 };
  note.write(sent);
  expect(keptChoices(ofAnna)).toEqual({ gift: { name: 'Clara' } });
  note.settle(sent, { id: 'order' });
  vi.setSystemTime(9e6);
  expect(keptChoices(ofAnna)).toEqual({});
  note.write({ ...sent, time: 9e6 });
  expect(keptChoices(ofAnna)).toEqual({});
  note.erase();
  expect(keptChoices(ofAnna)).toEqual({});
  keepChoices(ofAnna, { coupon: 'NEXT' });
  expect(keptChoices(ofAnna)).toEqual({ coupon: 'NEXT' });
  vi.setSystemTime(9e6 + 8 * 24 * 60 * 60_000);
  expect(keptChoices(ofAnna)).toEqual({});
});

it('goes on with the choices when somebody signs in, and hides them from the next customer', () => {
  keepChoices(ofNobody, { coupon: 'WELCOME10' });
  keepChoices({ ...ofNobody, kind: kindOf102 }, { note: 'Ring twice' });
  expect(keptChoices(ofAnna)).toEqual({ coupon: 'WELCOME10' });
  // Her session is over for a moment.
  expect(keptChoices(ofNobody)).toEqual({});
  expect(keptChoices(ofAnna)).toEqual({ coupon: 'WELCOME10' });
  for (const each of [kind, kindOf102]) expect(keptChoices({ ...ofBen, kind: each })).toEqual({});
  expect(keptChoices(ofAnna)).toEqual({});
});

it('keeps what a business user chooses for one restaurant away from the next', () => {
  const [lupo, blueDoor] = [901, 902].map(account => ({ ...ofAnna, account }));
  keepChoices(ofNobody, { note: 'Back door' });
  expect([keptChoices(lupo!), keptChoices(blueDoor!), keptChoices(lupo!)]).toEqual([{ note: 'Back door' }, {}, { note: 'Back door' }]);
  expect(keptChoices({ ...ofBen, account: 901 })).toEqual({});
  expect(keptChoices(lupo!)).toEqual({});
});

it('brings the choices to the store that takes over the cart', () => {
  keepChoices(ofAnna, { note: 'Ring twice' });
  bringChoices(101, 102);
  expect([keptChoices(ofAnna), keptChoices({ ...ofAnna, kind: kindOf102 })]).toEqual([{}, { note: 'Ring twice' }]);
});

it('ends what was chosen before an order that another device has placed, by whatever clock, and nothing that was chosen since', () => {
  keepChoices(ofAnna, { gift: { name: 'Clara' }, coupon: 'WELCOME10' });
  expect(endOlderChoices(ofAnna, 'first')).toBe(false);
  keepChoices(ofAnna, { note: 'Ring twice' }, 'first');
  // Another visit: nobody knows yet of the second order.
  keepChoices(ofAnna, { coupon: 'CHEERS5' });
  expect(endOlderChoices(ofAnna, 'second')).toBe(true);
  expect(keptChoices(ofAnna)).toEqual({ coupon: 'CHEERS5' });
  expect(endOlderChoices(ofAnna, 'second')).toBe(false);
});
