import { Component, inject } from '@angular/core';
import { PaymentForm } from './payment_form';

/** What the store does with an order on request, or always. */
@Component({
  selector: 'ov-order-services',
  template: `
    @if (form.options().length > 0) {
      <div class="ov-rows">
        @for (option of form.options(); track option.key) {
          <label class="ov-row">
            <span class="ov-row-value">
              <span
                >{{ option.display_name }} <b>{{ option.display_fee }}</b></span
              >
              <span class="ov-row-quiet">{{ option.subtitle }}</span>
            </span>
            <input
              type="checkbox"
              class="ov-row-box"
              [checked]="form.order.terms.takenOptions().includes(option)"
              [disabled]="option.required"
              (change)="form.choose(form.order.terms.withToggled(option))"
            />
          </label>
        }
      </div>
    }
  `,
  styleUrl: './payment_rows.css',
})
export class OrderServices {
  protected readonly form = inject(PaymentForm);
}
