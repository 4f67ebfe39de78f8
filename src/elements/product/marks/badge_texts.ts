import { Pipe, type PipeTransform } from '@angular/core';
import { type Badge } from '../../../platform/records/product_records';

const LONGEST_VALUE = 25;

/** What a badge is called: its label, or as much of its value as fits. */
export function badgeLabel({ label, group_label, value, group_name }: Badge): string {
  const text = value || group_name || '';
  return label || group_label || (text.length > LONGEST_VALUE ? `${text.slice(0, LONGEST_VALUE)}...` : text);
}

export function badgeValue({ value, group_name }: Badge): string {
  return value || group_name || '';
}

@Pipe({ name: 'badgeLabel' })
export class BadgeLabelPipe implements PipeTransform {
  readonly transform = badgeLabel;
}
