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
      } @else if (perserveLayout()) {
        <span class="ov-due-space">&nbsp;</span>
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
    .ov-due-space {
      display: block;
      font-size: 12px;
      line-height: 20px;
    }
    @container (max-width: 620px) {
      .ov-due-space {
        display: none;
      }
    }
  `,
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
