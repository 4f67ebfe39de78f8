import { Injectable } from '@angular/core';
import { NativeDateAdapter } from '@angular/material/core';
import { isValid, parse } from 'date-fns';

/** The forms in which the calendar writes a day, and browsers fill it in. */
const FORMATS = ['M/d/yyyy', 'yyyy-MM-dd'];

/** For a calendar whose field takes typed days. It reads what is a day; browsers themselves take April 31 for May 1. */
@Injectable()
export class TypedDays extends NativeDateAdapter {
  override parse(value: unknown): Date | null {
    if (typeof value !== 'string') return super.parse(value);
    if (!value.trim()) return null;
    return FORMATS.map(format => parse(value.trim(), format, new Date())).find(isValid) ?? this.invalid();
  }
}
