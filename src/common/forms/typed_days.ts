import { Injectable, type Provider } from '@angular/core';
import { DateAdapter, NativeDateAdapter, provideNativeDateAdapter } from '@angular/material/core';
import { isValid, parse } from 'date-fns';

/** The forms in which the calendar writes a day, and browsers fill it in. */
const FORMATS = ['M/d/yyyy', 'yyyy-MM-dd'];

/** It reads what is a day; browsers themselves take April 31 for May 1, and 2027-01-13 for the evening before. */
@Injectable()
class TypedDays extends NativeDateAdapter {
  formats = FORMATS;

  override parse(value: unknown): Date | null {
    if (typeof value !== 'string') return super.parse(value);
    if (!value.trim()) return null;
    return this.formats.map(format => parse(value.trim(), format, new Date())).find(isValid) ?? this.invalid();
  }
}

/** For a component with a calendar whose field takes typed days. `more` are other forms that it takes, such as "M/d/yy". */
export function provideTypedDays(...more: string[]): Provider[] {
  const makeAdapter = () => Object.assign(new TypedDays(), { formats: [...more, ...FORMATS] });
  return [provideNativeDateAdapter(), { provide: DateAdapter, useFactory: makeAdapter }];
}
