import { Component, inject } from '@angular/core';
import { ConversationPage } from '../../modules/chat/conversation_page';
import { AppShell } from '../shell/app_shell';

/** The chat scrolls by itself, so that the field stays above the keyboard. */
@Component({
  selector: 'ov-chat-screen',
  imports: [ConversationPage],
  template: `
    @if (shell.merchant()?.id; as id) {
      <ov-conversation-page [merchantId]="id" />
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      height: 100%;
    }
  `,
})
export class ChatScreen {
  protected readonly shell = inject(AppShell);
}
