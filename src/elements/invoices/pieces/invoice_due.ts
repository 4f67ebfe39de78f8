import { booleanAttribute, Component, computed, input } from '@angular/core';
import { mdiAlert } from '@mdi/js';
import { Icon } from '../../../common/ui/icon/icon';
import { TooltipDirective } from '../../../common/ui/tooltip/tooltip';
import { dueDate, type Invoice } from '../invoice';

/** Until when an invoice has to be paid, and a warning when that has passed. */
@Component({
  selector: 'ov-invoice-due',
  imports: [Icon, TooltipDirective],
  template: `
    @if (due(); as due) {
      <span class="ov-due-date" [ovTooltip]="due.isPaid ? null : due.distance">{{ due.text }}</span>
      @if (due.isOverdue) {
        <strong class="ov-due-warning"><ov-icon [path]="icon" />OVERDUE</strong>
      }
    }
  `,
  styles: `
    .ov-due-date {
      color: var(--ov-text-quiet);
    }
    .ov-due-warning {
      display: flex;
      gap: 4px;
      align-items: center;
      color: var(--ov-error);
      font-size: 12px;
      font-weight: 700;
      line-height: 20px;
    }
    @container (min-width: 621px) {
      /* Two lines. */
      :host(.ov-due-in-row) {
        display: grid;
        align-content: center;
        min-height: 40px;
      }
    }
  `,
  host: { '[class.ov-due-in-row]': 'perserveLayout()' },
})
export class InvoiceDueComponent {
  readonly invoice = input<Invoice>();
  /** Keeps the rows of a table equally high. */
  readonly perserveLayout = input(false, { transform: booleanAttribute });

  protected readonly icon = mdiAlert;
  protected readonly due = computed(() => {
    const invoice = this.invoice();
    return invoice && dueDate(invoice);
  });
}
