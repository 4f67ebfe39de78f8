import { Component, inject } from '@angular/core';
import { type NotificationRecord } from '../../modules/notifications/notification_calls';
import { NotificationsComponent } from '../../modules/notifications/notifications_list';
import { AppActionsService } from '../actions/app_actions_service';
import { AppShell } from '../shell/app_shell';

@Component({
  selector: 'ov-messages-screen',
  imports: [NotificationsComponent],
  template: `<ov-notifications [merchant]="shell.merchant()?.id" (actionsClick)="perform($event)" />`,
})
export class MessagesScreen {
  protected readonly shell = inject(AppShell);
  private readonly actions = inject(AppActionsService);

  protected perform({ actions }: NotificationRecord): void {
    void this.actions.performActions(actions?.map(({ callback, params }) => ({ type: callback.split('.').at(-1)!, params: params ?? {} })));
  }
}
