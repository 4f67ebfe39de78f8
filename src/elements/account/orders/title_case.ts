import { Pipe, type PipeTransform } from '@angular/core';

export const TitleCaseHelper = {
  /** "pick_up" -> "Pick up" */
  toTitleCase(text: string | null | undefined): string {
    if (!text || text.length < 2) return text ?? '';
    const [first, ...others] = text.split('_') as [string, ...string[]];
    return `${first.charAt(0).toUpperCase()}${first.slice(1)} ${others.join(' ')}`;
  },

  /** "mon" -> "Mon" */
  titlize(text: string | null | undefined): string {
    if (!text || text.length < 2) return text ?? '';
    return text.charAt(0).toUpperCase() + text.slice(1).toLowerCase();
  },
};

/** `{{ order.pretty_type | ovTitlecase }}` */
@Pipe({ name: 'ovTitlecase' })
export class OvTitlecasePipe implements PipeTransform {
  readonly transform = TitleCaseHelper.toTitleCase;
}
