import { Component, computed, input } from '@angular/core';
import { mdiCancel, mdiCheckCircleOutline, mdiCircleOutline, mdiPackageVariantClosed, mdiPencilCircleOutline, mdiPlusCircleOutline } from '@mdi/js';
import { Icon } from '../../../common/ui/icon/icon';

interface Mark {
  icon: string;
  color?: string;
}

const MARKS = new Map<string, Mark>([
  ['backorder', { icon: mdiPackageVariantClosed, color: '#f8962c' }],
  ['rejected', { icon: mdiCancel, color: '#e40000' }],
  ['confirmed', { icon: mdiCheckCircleOutline, color: '#00bc98' }],
  ['added', { icon: mdiPlusCircleOutline, color: '#007f99' }],
  ['modified', { icon: mdiPencilCircleOutline, color: '#1637c6' }],
]);

/** What became of an order's line. */
@Component({
  selector: 'ov-order-status-icon',
  imports: [Icon],
  template: `
    @if (mark(); as mark) {
      <span class="ov-order-status" role="img" [attr.aria-label]="'Order status ' + status()" [style.color]="mark.color"><ov-icon [path]="mark.icon" /></span>
    }
  `,
  styles: '.ov-order-status { display: flex }',
})
export class OrderStatusIconComponent {
  readonly status = input<string>();
  protected readonly mark = computed(() => {
    const status = this.status();
    return status ? markOf(status) : undefined;
  });
}

function markOf(status: string): Mark {
  const mark = MARKS.get(status);
  if (!mark) console.error(`status icon not found for status: ${status}`);
  return mark ?? { icon: mdiCircleOutline };
}
