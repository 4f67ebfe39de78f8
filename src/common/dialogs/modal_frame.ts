import { Component, inject, ViewEncapsulation } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogClose, MatDialogContent, MatDialogTitle } from '@angular/material/dialog';
import { mdiClose } from '@mdi/js';
import { ComponentPlace, type PlacedComponent } from '../ui/component_place';
import { Icon } from '../ui/icon/icon';

export interface ModalFrameData extends PlacedComponent {
  title: string;
  isDismissable: boolean;
}

/** Heading and close button around a page that slides up over the others. */
@Component({
  selector: 'ov-modal-frame',
  imports: [ComponentPlace, Icon, MatDialogClose, MatDialogContent, MatDialogTitle, MatIconButton],
  template: `
    <div class="ov-modal-header">
      <h2 class="ov-modal-title" mat-dialog-title>{{ data.title }}</h2>
      @if (data.isDismissable) {
        <button type="button" matIconButton mat-dialog-close aria-label="Close"><ov-icon [path]="closeIcon" /></button>
      }
    </div>
    <mat-dialog-content class="ov-modal-content">
      <ng-container [ovPlace]="data" />
    </mat-dialog-content>
  `,
  styleUrl: './modal_frame.css',
  // The dialog around it is Material's.
  encapsulation: ViewEncapsulation.None,
})
export class ModalFrame {
  protected readonly data = inject<ModalFrameData>(MAT_DIALOG_DATA);
  /** Set by `openModal()`. */
  leave?: () => void;
  protected readonly closeIcon = mdiClose;
}
