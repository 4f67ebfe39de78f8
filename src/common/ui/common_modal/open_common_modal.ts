import { type MatDialog, type MatDialogRef } from '@angular/material/dialog';
import { openDialog } from '../../dialogs/open_dialog';
import { CommonModalComponent, type CommonModalData } from './common_modal';

/** The dialog's result is true for "continue", false for "close" and undefined when it was dismissed. */
export function openCommonModal(dialog: MatDialog, data: CommonModalData): MatDialogRef<CommonModalComponent, boolean> {
  return openDialog(dialog, CommonModalComponent, {
    data,
    width: '450px',
    maxWidth: 'calc(100vw - 32px)',
    panelClass: 'address-selector-dialog-container',
    ariaLabel: data.title ? undefined : data.message,
  });
}
