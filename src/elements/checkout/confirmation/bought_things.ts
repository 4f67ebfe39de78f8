import { Component, computed, input } from '@angular/core';
import { type BillEntry } from '../../../common/ordering/build_descriptors';
import { formatPhone } from '../../../common/texts/phone_text';
import { PriceDescriptorsComponent } from '../totals/price_descriptors';
import { type ConfirmedOrder } from './confirmed_order';

/** What was bought without a cart, such as tickets, and how it was paid. */
@Component({
  selector: 'ov-bought-things',
  imports: [PriceDescriptorsComponent],
  template: `
    <p class="ov-bought" data-hook="bought-things">
      @for (line of lines(); track $index) {
        <span [class.ov-bought-name]="$first">{{ line }}</span>
      }
      @if (recipient()) {
        <span>It's a gift for {{ recipient() }}</span>
      }
      @if (payment()) {
        <span>Paid with {{ payment() }}</span>
      }
    </p>
    <ov-price-descriptors [priceDescriptors]="priceDescriptors()" />
  `,
  styles: `
    :host {
      display: grid;
      gap: 16px;
      width: min(100%, 420px);
      margin: 24px auto 0;
    }
    .ov-bought {
      display: grid;
      gap: 4px;
      margin: 0;
      padding-top: 24px;
      border-top: 1px solid var(--ov-line);
      overflow-wrap: anywhere;
    }
    .ov-bought-name {
      font-weight: 600;
    }
  `,
})
export class BoughtThingsComponent {
  readonly lines = input.required<readonly string[]>();
  readonly order = input.required<ConfirmedOrder>();
  readonly priceDescriptors = input<readonly BillEntry[]>([]);

  protected readonly recipient = computed(() => recipientOf(this.order()));
  protected readonly payment = computed(() => paymentText(this.order()));
}

export function paymentText({ credit_card: method }: ConfirmedOrder): string {
  if (!method) return '';
  // The page's customer may have been made by another script, whose class isn't this one.
  if (!('isPaymentMethod' in method)) return 'Free Ticket';
  return method.isGooglePay || method.isApplePay ? method.formattedNumber() : `${method.cardType} - ${method.formattedNumber(false)}`;
}

/** Who gets a gift; nobody for any other order. */
export function recipientOf({ gift_data: gift }: ConfirmedOrder): string | undefined {
  return gift?.is_a_gift ? [gift.name, gift.email, formatPhone(gift.phone_number)].filter(Boolean).join(' / ') : undefined;
}
