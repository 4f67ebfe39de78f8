import { afterNextRender, Component, DestroyRef, Directive, effect, ElementRef, inject, Injector, input, signal, ViewContainerRef } from '@angular/core';
import { NgControl } from '@angular/forms';
import { validationMessage } from './validation_message';
import { scrollBehavior } from '../ui/motion';

const SPACE_ABOVE_FIELD_PX = 100;

/**
 * `<form ovFormMessages>` tells under each required field what is wrong with it, once the shopper has left the field
 * or tried to send the form. A component imports `FORM_MESSAGES`; its other forms stay as they are.
 */
@Directive({ selector: 'form[ovFormMessages]', host: { '(submit)': 'showMistakes()', '(reset)': 'wasSubmitted.set(false)' } })
export class FormMessagesDirective {
  private readonly form = inject<ElementRef<HTMLFormElement>>(ElementRef).nativeElement;
  readonly wasSubmitted = signal(false);

  protected showMistakes(): void {
    this.wasSubmitted.set(true);
    const field = this.form.querySelector<HTMLElement>('.ng-invalid');
    if (!field) return;
    field.style.scrollMarginTop = `${SPACE_ABOVE_FIELD_PX}px`;
    field.scrollIntoView({ behavior: scrollBehavior() });
  }
}

@Component({
  selector: 'ov-field-message',
  template: `
    @if (message(); as text) {
      <span class="message" role="alert">{{ text }}</span>
    } @else if (isValid()) {
      <span class="valid"></span>
    }
  `,
  styles: '.message { display: block; margin-top: 4px; color: #b3261e; font-size: 14px }',
})
class FieldMessage {
  readonly message = input<string>();
  readonly isValid = input(false);
}

/** Does nothing outside a form that asks for messages. */
@Directive({ selector: '[ngModel][required], [formControl][required], [formControlName][required]' })
export class FieldMessageDirective {
  private readonly field = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;
  private readonly control = inject(NgControl);

  constructor() {
    const form = inject(FormMessagesDirective, { optional: true });
    if (form) this.tellMistakesOf(form);
  }

  private tellMistakesOf(form: FormMessagesDirective): void {
    const [view, injector, destroyed] = [inject(ViewContainerRef), inject(Injector), inject(DestroyRef)];
    afterNextRender(() => {
      const message = view.createComponent(FieldMessage);
      placeMessage(message.location.nativeElement as HTMLElement, this.field);
      const update = () => {
        const { touched, errors, valid } = this.control;
        message.setInput('message', touched || form.wasSubmitted() ? validationMessage(errors, this.field) : undefined);
        message.setInput('isValid', valid);
      };
      effect(update, { injector });
      const changes = this.control.control!.events.subscribe(update);
      destroyed.onDestroy(() => changes.unsubscribe());
    });
  }
}

export const FORM_MESSAGES = [FormMessagesDirective, FieldMessageDirective];

/** The message stands under the field, or after what holds a box with its label or a field with its sign. */
function placeMessage(message: HTMLElement, field: HTMLInputElement): void {
  const outlined = field.closest('mat-form-field');
  if (outlined) return outlined.append(message);
  const parent = field.parentElement;
  const isHeld = ['checkbox', 'radio'].includes(field.type) || parent?.classList.contains('input-group-addon');
  (isHeld && parent ? parent : field).after(message);
}
