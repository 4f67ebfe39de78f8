import { Component, input, linkedSignal, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { TextField } from '../../../../scripts/common/forms/text_field';

export interface GiftCardRecipient {
  readonly to?: string | null;
  readonly email?: string | null;
  readonly notes?: string | null;
}

/** Who gets the eGift cards. Without a recipient they go to the shopper. */
@Component({
  selector: 'ov-gift-card-details',
  imports: [MatButton, MatFormFieldModule, MatInput, TextField],
  template: `
    <form class="ov-form" (submit)="$event.preventDefault(); closed.emit({ to: to(), email: email(), notes: notes() })">
      <div>
        <ov-text-field label="Recipients Name" name="gift-card-to" autocomplete="off" [(value)]="to" />
        <p class="ov-form-note">You can leave the field empty.</p>
      </div>
      <div>
        <ov-text-field
          label="Recipients Email Address"
          kind="email"
          example="Email address to send the eGift card"
          name="gift-card-email"
          autocomplete="off"
          hint="You can leave the box empty and we will send the card to you"
          [(value)]="email"
        />
        <p class="ov-form-note">Leave empty and we'll send it to you.</p>
      </div>
      <mat-form-field appearance="outline" subscriptSizing="dynamic">
        <mat-label>Recipients Gift Note</mat-label>
        <textarea
          #field
          matInput
          rows="3"
          placeholder="Hope you enjoy this eGift Card! (optional)"
          [value]="notes() ?? ''"
          (input)="notes.set(field.value)"
        ></textarea>
      </mat-form-field>
      <button type="submit" matButton="filled" class="ov-form-button">Done</button>
    </form>
  `,
  styleUrl: '../../../../scripts/common/forms/form.css',
})
export class GiftCardDetails {
  readonly given = input<GiftCardRecipient>({});
  readonly closed = output<GiftCardRecipient>();

  protected readonly to = linkedSignal(() => this.given().to ?? undefined);
  protected readonly email = linkedSignal(() => this.given().email ?? undefined);
  protected readonly notes = linkedSignal(() => this.given().notes ?? undefined);
}
