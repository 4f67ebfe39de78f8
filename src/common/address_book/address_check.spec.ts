import { describe, expect, it } from 'vitest';
import { addressToSave, changesOf, fieldMessages, isChecked } from './address_check';

const REFERENCE = { street_address: '14 Mill Lane', city: 'Brooklyn', state: 'NY', zipcode: '11201', apt: null, place_id: 'mill-lane' };

describe('the check of an address', () => {
  it.each([
    { entered: {}, messages: {} },
    { entered: { street_address: '14 mill lane' }, messages: {} },
    { entered: { city: '' }, messages: { city: "City can't be empty" } },
    { entered: { street_address: '', zipcode: '' }, messages: { street_address: "Street address can't be empty", zipcode: "Zipcode can't be empty" } },
    { entered: { city: 'Queens', state: 'NJ' }, messages: { city: 'is it "Brooklyn"?', state: 'is it "NY"?' } },
  ])('of $entered says $messages', ({ entered, messages }) => {
    expect(fieldMessages({ ...REFERENCE, apt: '', ...entered }, REFERENCE)).toEqual(messages);
  });

  it('needs no second look while the four fields stay as the map service wrote them', () => {
    expect(isChecked({ ...REFERENCE, apt: '4', title: 'Home' }, REFERENCE)).toBe(true);
    expect(isChecked({ ...REFERENCE, apt: '4', street_address: '14 mill lane' }, REFERENCE)).toBe(false);
    expect(isChecked({ ...REFERENCE, apt: '4' }, undefined)).toBe(false);
  });

  it('saves the place as the map service writes it, with everything that only the shopper knows', () => {
    const saved = { id: 5, street_address: '14 mill lane', city: 'Brooklyn', apt: '4', default: true, delivery_note: 'Ring twice', recipient_name: 'Ada' };
    expect(addressToSave(saved, REFERENCE)).toEqual({ ...saved, ...REFERENCE, apt: '4', title: '14 Mill Lane - Brooklyn' });
  });

  it.each([
    { title: 'Home', change: { apt: '' }, sent: { apt: '' } },
    {
      title: '9 Oak Street - Brooklyn',
      change: { street_address: '14 Mill Lane' },
      sent: { street_address: '14 Mill Lane', title: '14 Mill Lane - Brooklyn' },
    },
    { title: 'Home', change: { street_address: '14 Mill Lane' }, sent: { street_address: '14 Mill Lane' } },
  ])('sends $sent of an entry "$title" with $change', ({ title, change, sent }) => {
    const saved = { id: 5, title, street_address: '9 Oak Street', city: 'Brooklyn', apt: '4' };
    const entered = { ...saved, ...change };
    const changes = changesOf(saved, addressToSave(entered, { street_address: entered.street_address, city: 'Brooklyn', apt: null }));
    expect(JSON.parse(JSON.stringify(changes))).toEqual(sent);
  });
});
