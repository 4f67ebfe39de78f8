import { Component, input, output } from '@angular/core';
import { Choice } from '../choice/choice';

/** Pays with what the shopper has saved up at the store. */
@Component({
  selector: 'ov-store-credit',
  imports: [Choice],
  template: `
    <ov-choice [label]="'Click to ' + (isSelected() ? 'deactivate' : 'apply') + ' your store credit'" [isChosen]="isSelected()" (chosen)="toggled.emit()">
      Use Store Credit
    </ov-choice>
  `,
  host: { '[class.store-credit-active]': 'isSelected()' },
})
export class StoreCreditComponent {
  readonly isSelected = input.required<boolean>();
  readonly toggled = output();
}
