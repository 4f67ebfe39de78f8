import { Component, inject, output } from '@angular/core';
import { MatDialog } from '@angular/material/dialog';
import { lastValueFrom } from 'rxjs';
import { openCommonModal } from '../ui/common_modal/open_common_modal';
import { Themed } from '../ui/theme/themed';

/** Asks whether the cart may be emptied for a product of another store. Shows nothing itself. */
@Component({ selector: 'ov-switch-merchant-modal', template: '', hostDirectives: [Themed] })
export class SwitchMerchantModalComponent {
  private readonly dialog = inject(MatDialog);

  /** True to switch, false to keep the cart, undefined when the dialog was dismissed. */
  readonly modalClosed = output<boolean | undefined>();

  async openDialog(store: { name?: string | null } | undefined): Promise<boolean | undefined> {
    const modal = openCommonModal(this.dialog, {
      message: `You added to your cart a product from a different location! Would you like to clear your cart${store?.name ? ` from ${store.name}` : ''}?`,
      closeButtonText: 'No, keep my cart',
      continueButtonText: 'Yes, clear my cart and switch my store',
    });
    const answer = await lastValueFrom(modal.afterClosed());
    this.modalClosed.emit(answer);
    return answer;
  }
}
