import { Component, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { CustomerManager } from '../../common/customer/customer_manager';
import { Attempt } from '../../common/forms/attempt';
import { FormMessage } from '../../common/forms/form_message';
import { InputBirthday } from '../../common/forms/input_birthday';
import { TextField } from '../../common/forms/text_field';
import { DETAIL_RULES, type DetailName, type DetailRule, mistakeInBirthday } from '../../common/customer/detail_rules';

/** Changes one thing that the shopper has told about himself. It stays open until the server has taken it. */
@Component({
  selector: 'ov-edit-detail',
  imports: [FormMessage, InputBirthday, MatButton, TextField],
  template: `
    <form class="ov-form" novalidate (submit)="save($event)">
      @if (rule(); as rule) {
        <ov-text-field
          takesFocus
          [label]="rule.label"
          [kind]="rule.kind"
          [name]="name()"
          [autocomplete]="rule.autocomplete"
          [disabled]="attempt.isRunning()"
          [(value)]="value"
        />
      } @else {
        <ov-input-birthday [(date)]="birthday" />
      }
      <ov-form-message [error]="mistake() || attempt.errorMsg()" />
      <div class="ov-modal-actions">
        <button type="button" matButton (click)="closed.emit(false)">Cancel</button>
        <button type="submit" matButton="filled" [disabled]="attempt.isRunning()">Save</button>
      </div>
    </form>
  `,
  styleUrl: '../../common/forms/form.css',
})
export class EditDetail {
  private readonly customers = inject(CustomerManager);

  readonly name = input.required<DetailName | 'date_of_birth'>();
  /** True once it is saved. */
  readonly closed = output<boolean>();

  protected readonly attempt = new Attempt();
  protected readonly mistake = signal('');
  protected readonly rule = computed(() => DETAIL_RULES[this.name() as DetailName] as DetailRule | undefined);
  private readonly saved = computed(() => this.customers.customer[this.name()]);
  protected readonly value = linkedSignal<string | undefined>(() => this.saved());
  protected readonly birthday = linkedSignal(() => this.saved()?.slice(0, 'yyyy-MM-dd'.length));

  protected async save(event: Event): Promise<void> {
    event.preventDefault();
    // Phones put a blank behind a word that they complete.
    const [rule, value] = [this.rule(), (this.value() ?? '').trim()];
    // A day that the chosen month doesn't have is left open; what was chosen before it is no answer.
    if (!rule && !(event.target as HTMLFormElement).reportValidity()) return;
    this.mistake.set((rule ? rule.mistake(value, this.saved()) : mistakeInBirthday(this.birthday())) ?? '');
    if (this.mistake()) return;
    const sent = rule ? (rule.toSend?.(value) ?? value) : this.birthday();
    await this.attempt.run(
      () => this.customers.updateDetails({ [this.name()]: sent }),
      () => this.closed.emit(true),
    );
  }
}
