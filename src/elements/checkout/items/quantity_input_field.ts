import { afterRenderEffect, Component, computed, type ElementRef, input, output, viewChild } from '@angular/core';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';

const MOST_TICKETS = 50;

/** The field for how many of one thing are wanted, as far as there are any. */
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
        [max]="maximum()"
        [attr.aria-invalid]="isWrong()"
        (input)="change(field)"
      />
    </mat-form-field>
    @if (isWrong()) {
      <span class="ov-quantity-hint" role="alert">1 to {{ maximum() }}</span>
    }
  `,
  styles: `
    :host {
      display: grid;
      justify-items: end;
    }
    mat-form-field {
      width: 96px;
    }
    .ov-quantity-hint {
      color: var(--ov-error);
      font-size: 13px;
    }
  `,
})
export class QuantityInputFieldComponent {
  readonly availableQuantity = input<number>();
  /** 0 while the field is empty, NaN while it holds anything else than a possible number. */
  readonly quantity = input(1);
  readonly quantityChanged = output<number>();

  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');
  protected readonly isWrong = computed(() => Number.isNaN(this.quantity()));

  protected readonly maximum = computed(() => this.availableQuantity() || MOST_TICKETS);

  constructor() {
    // A binding would take away what is being typed.
    afterRenderEffect(() => {
      const quantity = this.quantity();
      const field = this.field().nativeElement;
      if (!Number.isNaN(quantity) && Number(field.value) !== quantity) field.value = String(quantity || '');
    });
  }

  protected change(field: HTMLInputElement): void {
    if (field.valueAsNumber > this.maximum()) field.valueAsNumber = this.maximum();
    this.quantityChanged.emit(field.validity.valid ? Number(field.value) : NaN);
  }
}
