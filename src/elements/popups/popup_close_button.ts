import { Component } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatDialogClose } from '@angular/material/dialog';
import { mdiClose } from '@mdi/js';
import { Icon } from '../../common/ui/icon/icon';

/** The cross at the top right of a pop-up. */
@Component({
  selector: 'ov-popup-close-button',
  imports: [Icon, MatDialogClose, MatIconButton],
  template: `<button type="button" matIconButton aria-label="Close" [mat-dialog-close]="false"><ov-icon class="ov-popup-cross" [path]="icon" /></button>`,
  styles: `
    :host {
      position: absolute;
      inset-block-start: 4px;
      inset-inline-end: 4px;
    }
    .ov-popup-cross {
      width: 24px;
      height: 24px;
    }
  `,
})
export class PopupCloseButton {
  protected readonly icon = mdiClose;
}
