import { Component, computed, input } from '@angular/core';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { CheckoutStepComponent, markup } from '../../step';

/** A note to the store, as a step of its own or within one about the way of the order. */
@Component({
  selector: 'ov-order-notes',
  imports: [MatFormFieldModule, MatInput],
  template: `
    <mat-form-field class="ov-notes" appearance="outline" subscriptSizing="dynamic">
      <textarea
        #field
        matInput
        rows="2"
        name="orderNotes"
        autocomplete="off"
        aria-label="Order notes"
        placeholder="Order notes, instructions to find your address or anything else we may need to know"
        data-hook="order-notes-input"
        [value]="checkoutData().order_note ?? ''"
        (input)="notesAdded()(field.value)"
      ></textarea>
    </mat-form-field>
  `,
  styles: `
    :host {
      display: block;
    }
    .ov-notes {
      width: 100%;
    }
  `,
})
export class OrderNotesComponent extends CheckoutStepComponent {
  readonly notesAdded = input.required<(note: string) => void>();

  override readonly title = computed(() => {
    const { offer_type } = this.checkoutData();
    return markup`Add <b>${{ pick_up: 'pickup', purchase_order: 'order', delivery: 'delivery', shipping: 'shipping' }[offer_type ?? 'purchase_order']} notes?</b>`;
  });
  override readonly isOptional = true;
  override readonly hasValue = computed(() => Boolean(this.checkoutData().order_note));
}
