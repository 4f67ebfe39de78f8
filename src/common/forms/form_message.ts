import { Component, input } from '@angular/core';

/** The line under a form: what went wrong, or what the server has to say. */
@Component({
  selector: 'ov-form-message',
  template: `
    @if (error()) {
      <p class="ov-form-message error-msg" data-hook="error-msg" role="alert">{{ error() }}</p>
    }
    <div class="ov-form-status" role="status">
      @if (success()) {
        <p class="ov-form-message success-msg" data-hook="success-msg">{{ success() }}</p>
      }
    </div>
  `,
  styles: `
    /* Screen readers tell what comes into a place that they know. */
    :host,
    .ov-form-status {
      display: contents;
    }
    .ov-form-message {
      margin: 0;
      font-size: 14px;
      line-height: 20px;
      overflow-wrap: anywhere;
    }
    .error-msg {
      color: var(--ov-error);
    }
    .success-msg {
      color: var(--ov-success);
    }
  `,
})
export class FormMessage {
  readonly error = input<string>();
  readonly success = input<string>();
}
