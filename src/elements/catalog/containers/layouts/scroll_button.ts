import { booleanAttribute, Component, input, output } from '@angular/core';
import { mdiChevronLeft, mdiChevronRight } from '@mdi/js';
import { Icon } from '../../../../common/ui/icon/icon';

/** A strip at one edge of what scrolls. Clicks beside its button reach what lies below. */
@Component({
  selector: 'ov-scroll-button',
  imports: [Icon],
  template: `
    <button type="button" class="ov-scroll-button" [attr.aria-label]="isBack() ? 'Switch to Previous Item' : 'Switch to Next Item'" (click)="itemClicked()">
      <ov-icon [path]="isBack() ? icons.mdiChevronLeft : icons.mdiChevronRight" />
    </button>
  `,
  styleUrl: './scroll_button.css',
  host: { '[class.ov-is-back]': 'isBack()' },
})
export class ScrollButtonComponent {
  readonly isBack = input(false, { transform: booleanAttribute });
  readonly buttonClicked = output();

  protected readonly icons = { mdiChevronLeft, mdiChevronRight };

  itemClicked(): void {
    this.buttonClicked.emit();
  }
}
