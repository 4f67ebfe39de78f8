import { Component, computed, effect, inject, input, output, signal } from '@angular/core';
import { DomSanitizer, type SafeHtml } from '@angular/platform-browser';
import { type ToastText } from './toasts';

const SWIPE_PX = 30;
/** The time that it takes to slide out. */
const SLIDE_MS = 200;

@Component({
  selector: 'ov-toast',
  template: `
    <button
      type="button"
      id="popup-message"
      aria-label="popup-message"
      class="toast {{ toast().toastClass }} {{ animateClass() }}"
      (pointerdown)="touch($event)"
      (pointerup)="release($event.clientX)"
      (click)="animateClass() || dismissed.emit()"
    >
      @if (isSticky()) {
        <span class="close" aria-label="Close button">×</span>
      }
      <strong class="heading">{{ toast().title }}</strong>
      @if (markup(); as safe) {
        <span class="body" [innerHTML]="safe"></span>
      } @else {
        <span class="body">{{ text() }}</span>
      }
    </button>
    <span class="announcement" role="alert">{{ toast().title }} {{ text() }}</span>
  `,
  styleUrl: './toast.css',
})
export class ToastComponent {
  private readonly sanitizer = inject(DomSanitizer);
  readonly toast = input.required<ToastText>();
  readonly isSticky = input(false);
  readonly dismissed = output();

  protected readonly animateClass = signal<'' | 'animateLeft' | 'animateRight'>('');
  private touchedX = 0;

  private readonly hasMarkup = computed(() => /[<&]/.test(this.toast().message));
  /** Shows at once, also without a connection. */
  protected readonly text = computed(() => {
    const { message } = this.toast();
    return this.hasMarkup() ? new DOMParser().parseFromString(message, 'text/html').body.textContent : message;
  });
  protected readonly markup = signal<SafeHtml | undefined>(undefined);

  constructor() {
    effect(() => {
      if (this.hasMarkup()) void this.sanitize(this.toast().message);
    });
  }

  /** Few messages are markup, so the sanitiser is fetched when one is. */
  private async sanitize(message: string): Promise<void> {
    const { sanitizeMarkup } = await import('../markup/sanitize_markup');
    this.markup.set(this.sanitizer.bypassSecurityTrustHtml(sanitizeMarkup(message)));
  }

  protected touch({ clientX, pointerId, currentTarget }: PointerEvent): void {
    this.touchedX = clientX;
    // The finger may end beside the toast.
    (currentTarget as Element).setPointerCapture(pointerId);
  }

  protected release(releasedX: number): void {
    const distance = releasedX - this.touchedX;
    if (Math.abs(distance) < SWIPE_PX) return;
    this.animateClass.set(distance > 0 ? 'animateRight' : 'animateLeft');
    setTimeout(() => this.dismissed.emit(), SLIDE_MS);
  }
}
