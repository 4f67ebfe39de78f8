import { afterEach, describe, expect, it, vi } from 'vitest';
import { isOpenAt, nextOpeningAfter, openTimeOn, type WeekHours } from './opening_hours';

const day = (opening: string, closing: string) => ({ opening, closing });
const office: WeekHours = { mon: day('09:00', '17:00'), tue: day('09:00', '17:00'), sat: day('10:00', '10:00') };
const bar: WeekHours = { fri: day('18:00', '02:00'), sat: day('20:00', '00:00') };

// 7 March 2025 was a Friday, 10 March a Monday.
const at = (date: number, time: string) => new Date(`2025-03-${String(date).padStart(2, '0')}T${time}`);

describe('isOpenAt', () => {
  it.each([
    ['an office before its opening', office, at(10, '08:59:59'), false],
    ['an office at its opening', office, at(10, '09:00:00'), true],
    ['an office at its closing', office, at(10, '17:00:00'), true],
    ['an office after its closing', office, at(10, '17:00:01'), false],
    ['a day with equal times', office, at(8, '10:00:00'), false],
    ['a bar at 23:59', bar, at(7, '23:59:59'), true],
    ['a bar at 00:01, by the hours of the day before', bar, at(8, '00:01:00'), true],
    ['a bar after it has closed in the night', bar, at(8, '02:01:00'), false],
    ['a bar that closes at midnight, a minute before', bar, at(8, '23:59:00'), true],
    ['a bar that closes at midnight, a minute after', bar, at(9, '00:01:00'), false],
    ['a business without hours', undefined, at(10, '12:00:00'), false],
    ['a day without readable times', { mon: { opening: null, closing: 'late' } }, at(10, '12:00:00'), false],
  ])('%s', (_name, hours, now, isOpen) => expect(isOpenAt(now, hours)).toBe(isOpen));
});

describe('in summer time', () => {
  afterEach(() => vi.unstubAllEnvs());

  it.each([
    ['the night that loses an hour', '2025-03-08'],
    ['the night that gains one', '2025-11-01'],
  ])('keeps the written times in %s', (_name, evening) => {
    vi.stubEnv('TZ', 'America/New_York');
    const { opening, closing } = openTimeOn(new Date(`${evening}T12:00`), { sat: day('18:00', '04:00') })!;
    expect((closing.getTime() - opening.getTime()) / 3_600_000).toBe(evening.includes('-03-') ? 9 : 11);
    expect([opening.getHours(), closing.getHours()]).toEqual([18, 4]);
  });

  it('closes at two in the night after a day without that hour', () => {
    vi.stubEnv('TZ', 'America/New_York');
    expect(openTimeOn(new Date('2025-03-09T12:00'), { sun: day('18:00', '02:00') })?.closing).toEqual(new Date('2025-03-10T02:00'));
  });
});

it('finds the next opening within a week, today included', () => {
  expect(nextOpeningAfter(at(10, '08:00'), office)?.opening).toEqual(at(10, '09:00'));
  expect(nextOpeningAfter(at(11, '12:00'), office)?.opening).toEqual(at(17, '09:00'));
  expect(nextOpeningAfter(at(7, '19:00'), { fri: day('18:00', '02:00') })?.opening).toEqual(at(14, '18:00'));
  expect(nextOpeningAfter(at(7, '19:00'), {})).toBeUndefined();
});
