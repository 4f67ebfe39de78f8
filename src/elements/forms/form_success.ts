import { afterNextRender, Component, ElementRef, inject, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { mdiCheckCircleOutline } from '@mdi/js';
import { Icon } from '../../common/ui/icon/icon';
import { type Id } from '../../platform/records/product_records';

@Component({
  selector: 'ov-form-success',
  imports: [Icon, MatButton],
  template: `
    <ov-icon class="ov-form-sent-icon ov-primary-alt-color" [path]="icon" />
    <p class="ov-form-sent-title ov-primary-alt-color">THANK YOU!<br />WE'VE RECEIVED YOUR SUBMISSION</p>
    <p class="ov-form-sent-number">Submission #{{ submissionId() }}</p>
    <button type="button" matButton="outlined" class="ov-button" (click)="backToFormEvent.emit()">Back to Form</button>
  `,
  styles: `
    :host {
      display: grid;
      justify-items: center;
      gap: 16px;
      padding: 32px 0;
      outline: 0;
      text-align: center;
      scroll-margin-block: 100px;
    }
    .ov-form-sent-icon {
      width: 72px;
      height: 72px;
      color: var(--ov-action-text);
    }
    .ov-form-sent-title {
      margin: 0;
      color: var(--ov-action-text);
      font-size: 18px;
      font-weight: 700;
      line-height: 28px;
      letter-spacing: 0.08em;
    }
    .ov-form-sent-number {
      margin: 0;
      overflow-wrap: anywhere;
    }
  `,
  host: { tabindex: '-1' },
})
export class FormSuccessComponent {
  readonly submissionId = input<Id | undefined>();
  readonly backToFormEvent = output();

  protected readonly icon = mdiCheckCircleOutline;

  constructor() {
    // The button that had the focus is gone, and the place where it stood may be far below.
    const { nativeElement } = inject<ElementRef<HTMLElement>>(ElementRef);
    afterNextRender(() => nativeElement.focus());
  }
}
