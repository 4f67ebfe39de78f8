import { Component, computed, input } from '@angular/core';
import { readableOn } from '../../../common/ui/theme/readable';

const COLORS = new Map([
  ['paid', '#00bc98'],
  ['failed', '#e40000'],
  ['open', '#444'],
  ['pending', '#444'],
  ['paid_partially', '#00bfe1'],
  ['refund_failed', '#ff1c1c'],
  ['refunded', '#f8962c'],
  ['retrying', '#1637c6'],
  ['uncollectible', '#777'],
]);

/** How far an invoice is. */
@Component({
  selector: 'ov-invoice-badge',
  template: '<span class="ov-badge" [style.background]="color()" [style.color]="readableOn(color())">{{ state() }}</span>',
  styles: `
    .ov-badge {
      display: inline-block;
      box-sizing: border-box;
      width: 112px;
      padding: 4px 8px;
      border-radius: 12px;
      font-size: 12px;
      font-weight: 600;
      line-height: 16px;
      text-align: center;
      /* Paper leaves out grounds, and white text is lost without. */
      print-color-adjust: exact;
    }
  `,
})
export class InvoiceBadgeComponent {
  readonly state = input<string>();
  protected readonly readableOn = readableOn;
  protected readonly color = computed(() => COLORS.get(this.state() ?? '') ?? '#5f6368');
}
