import { Component, input, output, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { holdOrderWhile } from '../../../common/ordering/open_forms';

/** Turns the code of a gift card into credit. */
@Component({
  selector: 'ov-redeem-gift-card',
  imports: [MatButton],
  template: `
    @if (resp()) {
      <p class="ov-redeemed" role="status">{{ resp() }}</p>
    } @else {
      <form class="ov-code" (submit)="$event.preventDefault(); redeem()">
        <span class="ov-code-frame">
          <input
            #field
            class="ov-code-field"
            name="gift_code"
            autocomplete="off"
            placeholder="Add eGift Card code"
            aria-label="eGift Card code"
            [disabled]="loading()"
            (input)="gift_code.set(field.value)"
          />
        </span>
        <button type="submit" matButton="outlined" class="ov-code-button" [disabled]="!gift_code() || loading()">Redeem</button>
      </form>
    }
  `,
  styleUrl: './code_field.css',
  styles: `
    .ov-redeemed {
      margin: 0;
      padding: 12px;
      border-radius: 8px;
      background: var(--ov-action-tint);
    }
  `,
})
export class RedeemGiftCardComponent {
  readonly loading = input(false);
  /** The server's words about a card that was taken. */
  readonly resp = input<string>();
  readonly giftCardRedeemed = output<string>();

  protected readonly gift_code = signal('');

  constructor() {
    holdOrderWhile(
      () => !this.resp() && this.gift_code().trim() !== '',
      'You have an unredeemed eGift Card. In order to pay with it, press the Redeem button.',
    );
  }

  protected redeem(): void {
    if (this.gift_code() && !this.loading()) this.giftCardRedeemed.emit(this.gift_code().trim());
  }
}
