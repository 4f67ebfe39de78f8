import { afterNextRender, Component, computed, ElementRef, inject, input, output, viewChild } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { mdiDecagram } from '@mdi/js';
import { type MerchantRecord } from '../../platform/records/merchant_model';
import { CustomerManager } from '../../common/customer/customer_manager';
import { creditRules, formatStoreCredit } from '../../common/customer/store_credit';
import { Icon } from '../../common/ui/icon/icon';

/** Covers the confirmation of an order that has earned store credit. */
@Component({
  selector: 'ov-congratulations',
  imports: [Icon, MatButton],
  template: `
    <p class="ov-congrats-title">Congratulations!</p>
    <p>You've Just Earned Store Credit**</p>
    <p class="ov-congrats-emblem">
      <ov-icon [path]="icons.mdiDecagram" />
      <b>{{ earnedText() }}</b>
    </p>
    @if (missingText(); as missing) {
      <p>Keep shopping you need {{ missing }} more store credit!</p>
    }
    <button #done type="button" matButton="filled" class="ov-congrats-done" (click)="closed.emit()">Done</button>
    <p class="ov-congrats-note">** Store credit will only be applied after the store has accepted the order</p>
  `,
  styles: `
    :host {
      position: fixed;
      inset: 0;
      z-index: 20;
      display: flex;
      flex-direction: column;
      gap: 16px;
      align-items: center;
      justify-content: center;
      padding: 24px;
      overflow: auto;
      background: rgb(10 10 10 / 90%);
      backdrop-filter: blur(8px);
      color: #fff;
      text-align: center;
      animation: ov-congrats 0.4s ease-out;
    }
    p {
      margin: 0;
    }
    .ov-congrats-title {
      font-size: 28px;
      font-weight: 600;
    }
    .ov-congrats-emblem {
      display: grid;
      place-items: center;
      font-size: 160px;
      line-height: 1;
    }
    .ov-congrats-emblem > * {
      grid-area: 1 / 1;
    }
    .ov-congrats-emblem b {
      color: #1f1f1f;
      font-size: 22px;
    }
    .ov-congrats-done {
      min-width: 160px;
      min-height: 48px;
    }
    .ov-congrats-note {
      font-size: 13px;
      opacity: 0.8;
    }
    @keyframes ov-congrats {
      from {
        transform: translateX(100%) scale(0.3);
        opacity: 0;
      }
    }
    @media (prefers-reduced-motion: reduce) {
      :host {
        animation: none;
      }
    }
  `,
  host: { role: 'dialog', 'aria-modal': 'true', 'aria-label': 'Congratulations!', '(keydown.escape)': 'closed.emit()' },
})
export class Congratulations {
  private readonly customers = inject(CustomerManager);
  private readonly done = viewChild.required('done', { read: ElementRef<HTMLElement> });

  readonly earned = input.required<number>();
  /** Its details say how much is missing before the credit can be used. */
  readonly merchant = input<MerchantRecord>();
  readonly closed = output();

  protected readonly icons = { mdiDecagram };
  private readonly rules = computed(() => creditRules(this.merchant()));
  protected readonly earnedText = computed(() => formatStoreCredit(this.earned(), this.rules()));
  protected readonly missingText = computed(() => {
    const merchant = this.merchant();
    const { customer } = this.customers;
    if (!merchant || customer.hasReachedMinimumCredits(merchant)) return undefined;
    return formatStoreCredit(customer.creditsNeededForMinimum(merchant), this.rules()).replace(' Points', '');
  });

  constructor() {
    afterNextRender(() => (this.done().nativeElement as HTMLElement).focus());
  }
}
