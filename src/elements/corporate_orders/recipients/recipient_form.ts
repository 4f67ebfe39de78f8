import { Component, ElementRef, inject, input } from '@angular/core';
import { mdiContentSaveOutline, mdiTrashCanOutline } from '@mdi/js';
import { MatIconButton } from '@angular/material/button';
import { Messages } from '../../../common/host/messages';
import { Icon } from '../../../common/ui/icon/icon';
import { type CorporateOrderRecipient, type RecipientField } from '../corporate_order_recipient';
import { type OrderEditor } from '../order_editor';

interface Field {
  name: RecipientField;
  label: string;
  kind?: 'email' | 'tel';
  hook?: string;
}

const FIELDS: Field[] = [
  { name: 'name', label: 'Name', hook: 'name-field' },
  { name: 'email', label: 'email', kind: 'email', hook: 'email-field' },
  { name: 'phone_number', label: 'Phone Number', kind: 'tel', hook: 'phone-field' },
  { name: 'street_address', label: 'Street Address' },
  { name: 'city', label: 'City' },
  { name: 'state', label: 'State' },
  { name: 'zipcode', label: 'Zip Code' },
  { name: 'apt', label: 'Apt.' },
];

/** One recipient: a small form that saves itself when the customer leaves one of its fields. */
@Component({
  selector: 'ov-recipient-form',
  imports: [Icon, MatIconButton],
  templateUrl: './recipient_form.html',
  styleUrl: './recipient_form.css',
  host: { role: 'listitem', '[attr.aria-label]': '"Recipient " + (idx() + 1)', '(focusout)': 'save()' },
})
export class RecipientFormComponent {
  private readonly messages = inject(Messages);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly editor = input.required<OrderEditor>();
  readonly recipient = input.required<CorporateOrderRecipient>();
  /** The recipient's place in the list. */
  readonly idx = input.required<number>();

  protected readonly fields = FIELDS;
  protected readonly icons = { mdiContentSaveOutline, mdiTrashCanOutline };

  focus(): void {
    this.element.querySelector('input')!.focus();
  }

  protected save(): void {
    if (this.recipient().hasChanges) void this.editor().recipients.save(this.recipient());
  }

  protected saveWhenAsked(): void {
    if (this.recipient().isBlank) this.messages.showError("Recipient fields can't be empty");
    else void this.editor().recipients.save(this.recipient(), true);
  }

  protected remove(): void {
    void this.editor().recipients.remove(this.recipient());
  }
}
