import { afterNextRender, booleanAttribute, Component, ElementRef, inject, input, model } from '@angular/core';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { EMAIL_HINT, EMAIL_PATTERN } from './email_address';

/**
 * One field of a form that the browser itself checks before it sends:
 *
 *     <ov-text-field label="Phone Number *" kind="tel" name="phone" pattern="[0-9]{10}" hint="Ten digits" required [(value)]="phone" />
 */
@Component({
  selector: 'ov-text-field',
  imports: [MatFormFieldModule, MatInput],
  template: `
    <mat-form-field class="ov-text-field" appearance="outline" subscriptSizing="dynamic" hideRequiredMarker>
      <mat-label>{{ label() }}</mat-label>
      <input
        #field
        matInput
        disabledInteractive
        autocorrect="off"
        [type]="kind()"
        [value]="value() ?? ''"
        [required]="required()"
        [disabled]="disabled()"
        [readonly]="readonly()"
        [placeholder]="example()"
        [name]="name() ?? ''"
        [attr.autocomplete]="autocomplete()"
        [attr.inputmode]="inputmode()"
        [attr.pattern]="pattern() ?? (kind() === 'email' ? emailPattern : null)"
        [attr.title]="hint() ?? (kind() === 'email' ? emailHint : null)"
        [attr.data-hook]="hook()"
        [attr.aria-label]="spokenLabel()"
        (input)="value.set(field.value)"
      />
      <ng-content />
    </mat-form-field>
  `,
  styles: `
    :host {
      display: block;
      min-width: 0;
    }
    .ov-text-field {
      width: 100%;
    }
  `,
})
export class TextField {
  readonly label = input.required<string>();
  /** For who can't see the form around it, where the label alone says too little. */
  readonly spokenLabel = input<string>();
  readonly value = model<string>();
  /** The input's type. An attribute `type` would get the styles that pages give to every element with one. */
  readonly kind = input<'text' | 'email' | 'password' | 'tel'>('text');
  readonly name = input<string>();
  /** What the browser may fill in: "email", "current-password", "one-time-code", … */
  readonly autocomplete = input<string>();
  readonly inputmode = input<string>();
  readonly pattern = input<string>();
  /** Says what the pattern wants; browsers add it to their complaint. */
  readonly hint = input<string>();
  /** Shown in the empty field while the shopper is in it. */
  readonly example = input('');
  readonly hook = input<string>();
  readonly required = input(false, { transform: booleanAttribute });
  readonly disabled = input(false, { transform: booleanAttribute });
  readonly readonly = input(false, { transform: booleanAttribute });
  /** For the first field of a next step: the step before took the focus along. */
  readonly takesFocus = input(false, { transform: booleanAttribute });

  protected readonly emailPattern = EMAIL_PATTERN;
  protected readonly emailHint = EMAIL_HINT;

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterNextRender(() => this.takesFocus() && element.querySelector('input')!.focus());
  }
}
