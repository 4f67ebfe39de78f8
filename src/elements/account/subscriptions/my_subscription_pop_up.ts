import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogActions, MatDialogClose, MatDialogTitle } from '@angular/material/dialog';

/** Asks before a subscription is switched. The result is true for yes. */
@Component({
  selector: 'ov-my-subscription-pop-up',
  imports: [MatButton, MatDialogActions, MatDialogClose, MatDialogTitle],
  template: `
    <h2 mat-dialog-title>{{ action === 'activate' ? 'Activate' : 'Deactivate' }} the subscription?</h2>
    <mat-dialog-actions align="end">
      <button type="button" matButton="outlined" mat-dialog-close>No</button>
      <button type="button" matButton="filled" cdkFocusInitial [mat-dialog-close]="true">Yes, {{ action }}</button>
    </mat-dialog-actions>
  `,
})
export class MySubscriptionPopUpComponent {
  protected readonly action = inject<{ isClubActive?: boolean }>(MAT_DIALOG_DATA).isClubActive ? 'deactivate' : 'activate';
}
