import { Component, input, linkedSignal, output, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { type AddressModel } from '../../../../common/customer/address_model';
import { AddressLines } from '../address_lines';

const LONGEST = 274;

/** What the store is told about the order. */
@Component({
  selector: 'ov-payment-notes',
  imports: [AddressLines, MatButton, MatFormFieldModule, MatInput],
  template: `
    <form class="ov-form" (submit)="$event.preventDefault(); closed.emit({ note: text(), attach: attach() })">
      <mat-form-field appearance="outline" subscriptSizing="dynamic">
        <textarea
          #field
          matInput
          cdkFocusInitial
          rows="4"
          aria-label="Notes"
          [attr.maxlength]="longest"
          [value]="text()"
          (input)="text.set(field.value)"
        ></textarea>
        <mat-hint align="end">{{ text().length }}/{{ longest }} characters</mat-hint>
      </mat-form-field>
      @if (address(); as place) {
        <label class="ov-notes-address">
          <input #box type="checkbox" [checked]="attach()" (change)="attach.set(box.checked)" />
          <span>Attach note to this address: <ov-address-lines [address]="place" /></span>
        </label>
      }
      <div class="ov-modal-actions">
        <button type="button" matButton (click)="closed.emit(undefined)">Cancel</button>
        <button type="submit" matButton="filled">Done</button>
      </div>
    </form>
  `,
  styles: `
    .ov-notes-address {
      display: flex;
      gap: 12px;
      align-items: start;
      cursor: pointer;
    }
    .ov-notes-address input {
      flex: none;
      width: 20px;
      height: 20px;
      margin: 1px 0 0;
      accent-color: var(--ov-action);
    }
  `,
  styleUrl: '../../../../common/forms/form.css',
})
export class PaymentNotes {
  readonly note = input('');
  /** The one that may keep the note. */
  readonly address = input<AddressModel>();
  /** Nothing after "Cancel". */
  readonly closed = output<{ note: string; attach: boolean } | undefined>();

  protected readonly longest = LONGEST;
  protected readonly text = linkedSignal(() => this.note());
  protected readonly attach = signal(false);
}
