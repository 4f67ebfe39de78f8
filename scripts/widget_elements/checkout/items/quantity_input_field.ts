/*
 * Takes a typed number, cuts it down to the maximum and emits it when the browser finds the field
 * valid. The quantity itself belongs to the parent, which passes it in and hears of changes.
 */
import { Component, computed, input, output } from '@angular/core';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';

const MOST_TICKETS = 50;

/** So many of one thing, as far as there are any. */
@Component({
  selector: 'ov-quantity-input-field',
  imports: [MatFormFieldModule, MatInput],
  template: `
    <mat-form-field appearance="outline" subscriptSizing="dynamic">
      <input
        #field
        matInput
        type="number"
        inputmode="numeric"
        aria-label="Quantity"
        min="1"
        [value]="quantity() || ''"
        [max]="maximum()"
        (input)="change(field)"
      />
    </mat-form-field>
  `,
  styles: `
    mat-form-field {
      width: 96px;
    }
  `,
})
export class QuantityInputFieldComponent {
  readonly availableQuantity = input<number>();
  /** 0 while the field is empty. */
  readonly quantity = input(1);
  readonly quantityChanged = output<number>();

  protected readonly maximum = computed(() => this.availableQuantity() || MOST_TICKETS);

  protected change(field: HTMLInputElement): void {
    // With a maximum of 50, typing 70 puts 50 in the field and emits 50. An empty field gives NaN,
    // which is never greater, so it stays empty.
    if (field.valueAsNumber > this.maximum()) field.valueAsNumber = this.maximum();
    // Empty counts as valid and is emitted as 0, while a typed 0 or 2.5 breaks the minimum or the
    // whole step and is held back.
    if (field.validity.valid) this.quantityChanged.emit(Number(field.value));
  }
}
