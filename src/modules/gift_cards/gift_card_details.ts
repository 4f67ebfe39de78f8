import { Component, computed, input, linkedSignal, output } from '@angular/core';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { mdiCheck, mdiMinus, mdiPlus } from '@mdi/js';
import { type EGiftCardRecord } from '../../platform/client/calls/gift_card_calls';
import { SentFromLastField } from '../../common/forms/sent_from_last_field';
import { TextField } from '../../common/forms/text_field';
import { formatPrice } from '../../common/products/format_price';
import { Icon } from '../../common/ui/icon/icon';

export interface GiftCardRecipient {
  readonly to?: string | null;
  readonly email?: string | null;
  readonly notes?: string | null;
}

export interface GiftCardChoice extends GiftCardRecipient {
  /** The worth of a card, where the buyer chooses it. */
  readonly amount?: number;
}

/** Who gets the eGift cards, and what a card is worth where the buyer chooses that. Without a recipient they go to the shopper. */
@Component({
  selector: 'ov-gift-card-details',
  imports: [Icon, MatButton, MatFormFieldModule, MatIconButton, MatInput, SentFromLastField, TextField],
  template: `
    <form ovSentFromLastField class="ov-form" (submit)="$event.preventDefault(); closed.emit({ to: to(), email: email(), notes: notes(), amount: amount() })">
      @if (range(); as range) {
        <fieldset class="ov-gift-amount">
          <legend>How much do you want to give</legend>
          <p class="ov-form-note">You can choose between {{ formatPrice(range.min) }} - {{ formatPrice(range.max) }}</p>
          <div>
            <button type="button" matIconButton aria-label="Less" [disabled]="!(amount()! > range.min)" (click)="amount.set(amount()! - 1)">
              <ov-icon [path]="icons.mdiMinus" />
            </button>
            <mat-form-field appearance="outline" subscriptSizing="dynamic">
              <span matTextPrefix>$&nbsp;</span>
              <input
                #sum
                matInput
                type="number"
                inputmode="decimal"
                step="0.01"
                aria-label="Amount"
                required
                [min]="range.min"
                [max]="range.max"
                [value]="amount()"
                (input)="type(sum.valueAsNumber)"
              />
            </mat-form-field>
            <button type="button" matIconButton aria-label="More" [disabled]="!(amount()! < range.max)" (click)="amount.set(amount()! + 1)">
              <ov-icon [path]="icons.mdiPlus" />
            </button>
          </div>
        </fieldset>
      }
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
      <button type="submit" matButton="filled" class="ov-form-button"><ov-icon matButtonIcon [path]="icons.mdiCheck" />Done</button>
    </form>
  `,
  styleUrl: '../../common/forms/form.css',
  styles: `
    .ov-gift-amount {
      margin: 0;
      padding: 0;
      border: 0;
    }
    .ov-gift-amount legend {
      padding: 0;
      font-weight: 600;
    }
    .ov-gift-amount div {
      display: flex;
      gap: 8px;
      align-items: center;
      margin-top: 8px;
    }
    .ov-gift-amount mat-form-field {
      flex: 0 1 160px;
    }
  `,
})
export class GiftCardDetails {
  readonly given = input<GiftCardRecipient>({});
  /** The one that is bought, when it isn't in the cart. */
  readonly card = input<EGiftCardRecord>();
  readonly closed = output<GiftCardChoice>();

  protected readonly icons = { mdiCheck, mdiMinus, mdiPlus };
  protected readonly formatPrice = formatPrice;
  protected readonly range = computed(() => {
    const { min_price, max_price } = this.card() ?? {};
    return Number(max_price) > 0 ? { min: Number(min_price ?? 0), max: Number(max_price) } : undefined;
  });
  protected readonly amount = linkedSignal(() => this.range()?.min);

  /** "37." is no number on an iPhone, and stays for who goes on typing. An empty field is refused by itself. */
  protected type(amount: number): void {
    if (!Number.isNaN(amount)) this.amount.set(amount);
  }

  protected readonly to = linkedSignal(() => this.given().to ?? undefined);
  protected readonly email = linkedSignal(() => this.given().email ?? undefined);
  protected readonly notes = linkedSignal(() => this.given().notes ?? undefined);
}
