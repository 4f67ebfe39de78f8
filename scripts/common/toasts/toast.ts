import { Component, input, output } from '@angular/core';
import { TrustHTMLPipe } from '../filters/pipes';
import { type ToastText } from './toasts';

@Component({
  selector: 'ov-toast',
  imports: [TrustHTMLPipe],
  template: `
    <button type="button" id="popup-message" aria-label="popup-message" class="toast {{ toast().toastClass }}" (click)="dismissed.emit()">
      @if (isSticky()) {
        <span class="close" aria-label="Close button">×</span>
      }
      <strong class="heading">{{ toast().title }}</strong>
      <span class="body" [innerHTML]="toast().message | trustHTML"></span>
    </button>
    <span class="announcement" role="alert">{{ toast().title }} <span [innerHTML]="toast().message | trustHTML"></span></span>
  `,
  styleUrl: './toast.css',
})
export class ToastComponent {
  readonly toast = input.required<ToastText>();
  readonly isSticky = input(false);
  readonly dismissed = output();
}
