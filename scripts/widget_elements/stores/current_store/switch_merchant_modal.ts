import { Component, inject, output } from '@angular/core';
import { MatDialog } from '@angular/material/dialog';
import { lastValueFrom } from 'rxjs';
import { openCommonModal } from '../../../common/ui/common_modal/open_common_modal';

/** Asks whether the cart may be emptied for a product of another store. Shows nothing itself; whoever places it is `Themed`. */
@Component({ selector: 'ov-switch-merchant-modal', template: '' })
export class SwitchMerchantModalComponent {
  private readonly dialog = inject(MatDialog);

  /** True to switch, false to keep the cart, undefined when the dialog was dismissed. */
  readonly modalClosed = output<boolean | undefined>();

  async openDialog(store: { name?: string | null } | undefined): Promise<boolean | undefined> {
    const modal = openCommonModal(this.dialog, {
      message: `You added to your cart a product from a different location! Would you like to clear your cart from ${store?.name}?`,
      closeButtonText: 'No, keep my cart',
      continueButtonText: 'Yes, clear my cart and switch my store',
    });
    const answer = await lastValueFrom(modal.afterClosed());
    this.modalClosed.emit(answer);
    return answer;
  }
}
