import { Component, input, linkedSignal, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TextField } from '../../../src/common/forms/text_field';

@Component({
  selector: 'ov-edit-name',
  imports: [MatButton, TextField],
  template: `
    <form (submit)="closed.emit(text()); $event.preventDefault()">
      <ov-text-field label="Name" required takesFocus [(value)]="text" />
      @for (line of lines(); track line) {
        <p>{{ line }}</p>
      }
      <div class="ov-modal-actions">
        <button type="submit" matButton="filled">Save</button>
      </div>
    </form>
  `,
})
export class EditName {
  readonly name = input('');
  readonly lines = input<string[]>([]);
  readonly closed = output<string>();
  protected readonly text = linkedSignal(this.name);
}
