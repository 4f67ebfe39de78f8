import { afterRenderEffect, Component, type ElementRef, inject, signal, viewChild } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { mdiForumOutline, mdiSend } from '@mdi/js';
import { LoadFailed } from '../../common/loading/load_failed';
import { takesLong } from '../../common/loading/takes_long';
import { ContentLoadingPlaceholderComponent } from '../../common/ui/content_loading_placeholder';
import { Icon } from '../../common/ui/icon/icon';
import { PlaceholderPage } from '../../common/ui/placeholder_page';
import { ChatMessageComponent } from './chat_message';
import { ChatStore } from './chat_store';
import { scrollBehavior } from '../../common/ui/motion';

/** Connecting takes a moment, which is no news. */
const LINE_PATIENCE_MS = 3000;

/** The messages of the conversation and the field for the next one. */
@Component({
  selector: 'ov-conversation',
  imports: [ChatMessageComponent, ContentLoadingPlaceholderComponent, Icon, LoadFailed, MatIconButton, PlaceholderPage],
  templateUrl: './conversation.html',
  styleUrl: './conversation.css',
  host: { '(window:keyboardWillShow)': 'makeRoom($event)', '(window:keyboardWillHide)': 'keyboardHeight.set(0)' },
})
export class ConversationComponent {
  protected readonly chat = inject(ChatStore);
  protected readonly icons = { mdiForumOutline, mdiSend };
  protected readonly text = signal('');
  protected readonly isLineDown = takesLong(() => !this.chat.isOnline(), LINE_PATIENCE_MS);
  /** Of a phone's keyboard that lies over the app. */
  protected readonly keyboardHeight = signal(0);
  private readonly area = viewChild.required<ElementRef<HTMLElement>>('area');

  constructor() {
    let isFirst = true;
    afterRenderEffect(() => {
      const count = (this.chat.conversation()?.messages.length ?? 0) + this.chat.waiting().length;
      if (!count) return;
      const { nativeElement } = this.area();
      nativeElement.scrollTo({ top: nativeElement.scrollHeight, behavior: isFirst ? 'instant' : scrollBehavior() });
      isFirst = false;
    });
  }

  protected makeRoom(event: Event): void {
    this.keyboardHeight.set(Number((event as Event & { keyboardHeight?: number }).keyboardHeight) || 0);
  }

  protected send(event: Event, field: HTMLInputElement): void {
    event.preventDefault();
    const text = this.text().trim();
    if (!text) return;
    this.chat.sendMessage(text);
    this.text.set('');
    // Nothing has been drawn since the typing when somebody is that fast.
    field.value = '';
  }
}
