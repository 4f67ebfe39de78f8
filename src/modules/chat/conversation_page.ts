import { Component, effect, inject, input } from '@angular/core';
import { mdiForumOutline } from '@mdi/js';
import { type Id } from '../../platform/records/product_records';
import { SignedInUser } from '../../common/customer/signed_in_user';
import { Host } from '../../common/host/host';
import { ContentLoadingPlaceholderComponent } from '../../common/ui/content_loading_placeholder';
import { PlaceholderPage } from '../../common/ui/placeholder_page';
import { ChatStore } from './chat_store';
import { ConversationComponent } from './conversation';

/** The chat with a store, for a frame or a screen of the phone app. It fills the height that it is given. */
@Component({
  selector: 'ov-conversation-page',
  imports: [ContentLoadingPlaceholderComponent, ConversationComponent, PlaceholderPage],
  template: `
    @if (!user.isKnown()) {
      <ov-content-loading-placeholder class="ov-chat-unknown" />
    } @else if (user.id() !== undefined) {
      <ov-conversation />
    } @else {
      <ov-placeholder-page
        [icon]="icon"
        title="Tell Us Who You Are"
        subTitle="You need to log in before using the chat"
        buttonText="Log In / Sign Up"
        (buttonClick)="host.go({ to: 'login' })"
      />
    }
  `,
  styles: `
    :host {
      display: flex;
      flex: 1;
      flex-direction: column;
      min-height: 0;
    }
    .ov-chat-unknown {
      padding: 24px 16px;
    }
  `,
})
export class ConversationPage {
  protected readonly user = inject(SignedInUser);
  protected readonly host = inject(Host);
  private readonly chat = inject(ChatStore);

  readonly merchantId = input.required<Id>();
  protected readonly icon = mdiForumOutline;

  constructor() {
    effect(() => {
      const customerId = this.user.id();
      if (customerId !== undefined) this.chat.initialize(customerId, this.merchantId());
    });
  }
}
