import { Component, input, output } from '@angular/core';
import { capitalize } from '../../../common/filters/text_filters';
import { OFFER_TYPES, type StoreOfferType } from '../../../common/merchants/business';

/** Buttons that filter stores by how they hand over. The host keeps the selection. */
@Component({
  selector: 'ov-offer-types-selector',
  template: `
    @for (type of types; track type.key) {
      @let isSelected = selectedOfferTypes().includes(type.key);
      <button
        type="button"
        [class]="isSelected ? 'ov-primary-alt-background active' : ''"
        [attr.aria-pressed]="isSelected"
        [attr.data-hook]="type.key + '-button'"
        (click)="toggle(type.key)"
      >
        {{ type.label }}
      </button>
    }
  `,
  styleUrl: './offer_types_selector.css',
  host: { role: 'group', 'aria-label': 'Offer types' },
})
export class OfferTypesSelectorComponent {
  readonly selectedOfferTypes = input<readonly StoreOfferType[]>([]);
  // the name that templates use
  readonly onChange = output<StoreOfferType[]>();

  protected readonly types = OFFER_TYPES.map(key => ({ key, label: offerTypeLabel(key) }));

  protected toggle(type: StoreOfferType): void {
    const selected = this.selectedOfferTypes();
    this.onChange.emit(selected.includes(type) ? selected.filter(other => other !== type) : [...selected, type]);
  }
}

/** `pick_up` -> `Pick up` */
export function offerTypeLabel(type: StoreOfferType): string {
  return capitalize(type)!.replaceAll('_', ' ');
}
