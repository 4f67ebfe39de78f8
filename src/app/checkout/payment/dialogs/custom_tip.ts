import { Component, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { cents, dollars } from '../../../../platform/cart/money';

@Component({
  selector: 'ov-custom-tip',
  imports: [MatButton, MatFormFieldModule, MatInput],
  template: `
    <form class="ov-form" (submit)="$event.preventDefault(); set(field.value)">
      <mat-form-field appearance="outline" subscriptSizing="dynamic">
        <mat-label>Your tip</mat-label>
        <span matTextPrefix>$&nbsp;</span>
        <input
          #field
          matInput
          cdkFocusInitial
          required
          inputmode="decimal"
          autocomplete="off"
          pattern="\\d*[.,]?\\d{0,2}"
          title="An amount such as 5 or 7.50"
        />
      </mat-form-field>
      <button type="submit" matButton="filled" class="ov-form-button">Set</button>
    </form>
  `,
  styleUrl: '../../../../common/forms/form.css',
})
export class CustomTip {
  /** Dollars and cents, "7.50". */
  readonly closed = output<string | undefined>();

  protected set(typed: string): void {
    this.closed.emit(dollars(cents(typed.replace(',', '.'))).toFixed(2));
  }
}
