import { Directive, inject, InjectionToken } from '@angular/core';

/** The card around a component. */
export const CARD = new InjectionToken<{ nameId: string }>('CARD');

let buttons = 0;

/**
 * The `tabindex` of what is only read. Cards come by the dozen: there the Tab key stops at what can be pressed, and
 * elsewhere at every piece.
 */
export function readingStop(): 0 | null {
  return inject(CARD, { optional: true }) ? null : 0;
}

/** A shelf has many buttons "Add to Cart": on a card, one's name ends with the product's. */
@Directive({ selector: 'button[ovOfProduct]', host: { '[attr.id]': 'id', '[attr.aria-labelledby]': 'names' } })
export class OfProductDirective {
  private readonly card = inject(CARD, { optional: true });
  protected readonly id = this.card && `ov-card-button-${buttons++}`;
  protected readonly names = this.card && `${this.id} ${this.card.nameId}`;
}
