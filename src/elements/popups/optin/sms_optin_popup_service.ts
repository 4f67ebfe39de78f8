import { inject, Injectable } from '@angular/core';
import { MatDialog } from '@angular/material/dialog';
import { openPopup } from '../open_popup';
import { type PopupDefinition } from '../popup_definition';
import { PopupManagerService } from '../popup_manager_service';
import { EmailOptinPopupComponent } from './email_optin_popup';
import { SmsOptinPopupComponent } from './sms_optin_popup';

/** Asks for an e-mail address, and whoever gave one for a mobile number as well. */
@Injectable({ providedIn: 'root' })
export class SmsOptinPopupService {
  private readonly manager = inject(PopupManagerService);
  private readonly dialog = inject(MatDialog);

  call(popup: PopupDefinition): void {
    const emailPopup = openPopup(this.dialog, EmailOptinPopupComponent, popup);
    if (!emailPopup) return;
    void this.manager.setInvocationTime(popup.key, popup.id);
    emailPopup.afterClosed().subscribe(hasSubscribed => {
      if (hasSubscribed) openPopup(this.dialog, SmsOptinPopupComponent, popup);
    });
  }
}
