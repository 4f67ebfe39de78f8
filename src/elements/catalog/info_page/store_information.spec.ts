import { expect, it } from 'vitest';
import { areaDetails, convertTime, hoursRows, shipsToStates } from './store_information';

it.each([
  [{ delivery_fee_type: 'pay_per_mile', base_fee: 0 }, 'Per-mile delivery fee'],
  [{ delivery_fee_type: 'pay_per_mile', base_fee: 3 }, 'Per-mile delivery fee with base fee of 3'],
  [{ delivery_fee: 5, force_delivery_fee: true, minimum_delivery: 50 }, '5 Delivery Fee.'],
  [{ delivery_fee: 5, minimum_delivery: 50 }, '5 Delivery Fee. Free Delivery Above: 50'],
  [{ delivery_fee: 5, minimum_delivery: 0 }, '5 Delivery Fee. Free Delivery'],
  [{ delivery_fee: 0, minimum_delivery: 0 }, 'Free Delivery'],
  [{ delivery_fee: 0 }, ''],
])('tells what a delivery costs: %o', (area, text) => {
  expect(areaDetails({ id: 1, ...area })).toBe(text);
});

it.each([
  ['09:30', '9:30AM'],
  ['13:05:00', '1:05:00PM'],
  ['00:15', '12:15AM'],
  ['12:00', '12:00PM'],
  ['9:30', '9:30'],
  ['24:00', '24:00'],
  ['Holiday', 'Holiday'],
])('shows the time %s as %s', (time, text) => {
  expect(convertTime(time)).toBe(text);
});

it('lists hours as they come, and each state once', () => {
  const hours = {
    mon: { opening: '10:00', closing: '20:00', original_hours: { opening: '09:00', closing: '21:00' } },
    sun: {},
    tue: { opening: '00:00', closing: '00:00' },
    wed: {},
    thu: {},
    fri: {},
    sat: {},
  };
  const [monday, sunday, tuesday] = hoursRows(hours);
  expect(monday).toMatchObject({ day: 'Mon', name: 'Monday', opening: '10:00AM', regular: { opening: '9:00AM', closing: '9:00PM' } });
  expect(sunday).toMatchObject({ day: 'Sun', opening: '', regular: undefined });
  expect(tuesday, 'equal times mean closed').toMatchObject({ opening: '', closing: '' });
  const { sun: _, mon: __, ...others } = hours;
  expect(
    hoursRows(others)
      .map(({ day }) => day)
      .join(' '),
    'the closed ones, too',
  ).toBe('Mon Tue Wed Thu Fri Sat Sun');
  expect(shipsToStates({ shipping_information: { locations: [{ state: 'NY' }, { state: 'CA' }, { state: 'NY' }] } })).toBe('CA, NY');
});
