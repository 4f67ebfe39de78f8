import { type Injector, type OutputRef, type Type } from '@angular/core';
import { MatDialog, type MatDialogRef } from '@angular/material/dialog';
import { ThemedOverlays } from '../ui/theme/themed';
import { ModalFrame, type ModalFrameData } from './modal_frame';
import { type ModalOptions } from './modal_service';
import { dismiss, openDialog } from './open_dialog';

interface ClosingPage {
  closed: OutputRef<unknown>;
}

export function openModal(
  injector: Injector,
  component: Type<unknown>,
  { title, inputs, isDismissable = true }: ModalOptions<Record<string, unknown>>,
): MatDialogRef<ModalFrame> {
  injector.get(ThemedOverlays);
  const modal: MatDialogRef<ModalFrame> = openDialog<ModalFrame, ModalFrameData>(injector.get(MatDialog), ModalFrame, {
    data: {
      title,
      isDismissable,
      component,
      inputs,
      onPlaced: page => {
        // The page's first answer counts: what it has answered about may be gone when it closes, and it would say so.
        const answering = (page as Partial<ClosingPage>).closed?.subscribe(answer => {
          answering?.unsubscribe();
          modal.close(answer);
        });
      },
    },
    disableClose: !isDismissable,
    panelClass: 'ov-modal-frame',
    width: '560px',
    maxWidth: '100%',
    maxHeight: 'calc(var(--ov-sight-height, 100dvh) - 32px)',
    autoFocus: 'dialog',
    closeOnNavigation: false,
  });
  return modal;
}

export function closeTopDialog(injector: Injector): void {
  dismiss(injector.get(MatDialog).openDialogs.at(-1));
}

export function closeAllDialogs(injector: Injector): void {
  injector.get(MatDialog).closeAll();
}
