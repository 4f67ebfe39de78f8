import { booleanAttribute, Component, inject, input, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { mdiCommentTextMultipleOutline, mdiSend } from '@mdi/js';
import { chats } from '../../platform/client/calls/chat_calls';
import { type Id } from '../../platform/records/product_records';
import { SarvikApiService } from '../../common/api/sarvik_api_service';
import { Attempt } from '../../common/forms/attempt';
import { isEmailAddress } from '../../common/forms/email_address';
import { TextField } from '../../common/forms/text_field';
import { Host } from '../../common/host/host';
import { Messages } from '../../common/host/messages';
import { Icon } from '../../common/ui/icon/icon';

const FULL_NAME = /\S\s+\S/;

/** Anybody may write to the store here. It answers by e-mail. */
@Component({
  selector: 'ov-message-store-page',
  imports: [Icon, MatButton, MatFormFieldModule, MatInput, TextField],
  templateUrl: './message_store_page.html',
  styleUrl: './message_store_page.css',
})
export class MessageStorePage {
  private readonly api = inject(SarvikApiService);
  private readonly messages = inject(Messages);
  protected readonly host = inject(Host);
  protected readonly attempt = new Attempt();

  readonly merchantId = input.required<Id>();
  readonly allowChat = input(false, { transform: booleanAttribute });

  protected readonly icons = { mdiCommentTextMultipleOutline, mdiSend };
  protected readonly name = signal<string | undefined>('');
  protected readonly email = signal<string | undefined>('');
  protected readonly message = signal('');

  protected async send(event: Event): Promise<void> {
    event.preventDefault();
    const [name, email, message] = [this.name(), this.email(), this.message()].map(text => (text ?? '').trim()) as [string, string, string];
    if (!FULL_NAME.test(name)) return void this.messages.showError('Please include both first and last name');
    if (!isEmailAddress(email)) return void this.messages.showError('Please include a valid email address');
    const hasArrived = await this.attempt.run(
      () => chats(this.api).newEmailMessage({ name, email, message, recipient_id: this.merchantId() }),
      () => {
        this.messages.show('Your message has been sent');
        for (const field of [this.name, this.email, this.message]) field.set('');
      },
    );
    if (!hasArrived) this.messages.showError(this.attempt.errorMsg());
  }
}
