import { Component, computed, effect, inject } from '@angular/core';
import { SignedInUser } from '../../common/customer/signed_in_user';
import { FrameHost } from '../../common/host/frame_host';
import { ContentLoadingPlaceholderComponent } from '../../common/ui/content_loading_placeholder';
import { Themed } from '../../common/ui/theme/themed';
import { BaseWidgetController } from '../../common/widget/base_widget_controller';
import { PageStates } from '../../common/widget/page_states';
import { WidgetHeader } from '../../common/widget/widget_header';
import { ChatStore } from './chat_store';
import { ConversationPage } from './conversation_page';
import { MessageStorePage } from './message_store_page';

/** The ways to reach a store that it offers: its chat for who is signed in, a mail for anybody. */
@Component({
  selector: 'ov-chat-page',
  imports: [ContentLoadingPlaceholderComponent, ConversationPage, MessageStorePage, WidgetHeader],
  hostDirectives: [Themed],
  template: `
    <ov-widget-header title="Chat" (closed)="close()" />
    @if (merchantId(); as id) {
      @switch (shown()) {
        @case ('chat') {
          <ov-conversation-page [merchantId]="id" />
        }
        @case ('email') {
          <ov-message-store-page [merchantId]="id" [allowChat]="allowChat()" />
        }
        @case ('unknown') {
          <ov-content-loading-placeholder class="ov-chat-unknown" />
        }
      }
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      height: 100dvh;
    }
    .ov-chat-unknown {
      padding: 24px 16px;
    }
  `,
})
export class ChatWidgetController {
  private readonly widget = inject<BaseWidgetController<'Chat'>>(BaseWidgetController);
  private readonly states = inject(PageStates);
  private readonly user = inject(SignedInUser);

  protected readonly merchantId = computed(() => this.states.current()?.params['merchant_id']);
  protected readonly allowChat = computed(() => Boolean(this.widget.getWidgetParam('allow_chat_contact')));
  private readonly allowEmail = computed(() => Boolean(this.widget.getWidgetParam('allow_email_contact')));
  protected readonly shown = computed(() => {
    if (!this.allowChat()) return this.allowEmail() ? 'email' : 'nothing';
    if (!this.allowEmail() || this.user.id() !== undefined) return 'chat';
    return this.user.isKnown() ? 'email' : 'unknown';
  });

  constructor() {
    const chat = inject(ChatStore);
    inject(FrameHost).lead({ login: () => void this.widget.makeCall('goToLogin') });
    effect(() => {
      const conversation = chat.conversation();
      if (conversation) void this.widget.makeCall('conversationChange', conversation);
    });
    void this.widget.notifyReady();
  }

  protected close(): void {
    void this.widget.makeCall('closeUs');
  }
}
