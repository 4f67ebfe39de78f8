import { afterNextRender, Component, computed, type ElementRef, inject, input, output, viewChild } from '@angular/core';
import { isPresent } from '../language_extensions';
import { ANALYTICS_DISPATCHER } from '../services/page_services';
import { VisibleName } from '../ui/visible_name';

/** Asks whether the visitor is old enough. It stays until whoever shows it takes it away. */
@Component({
  selector: 'ov-age-verification',
  imports: [VisibleName],
  templateUrl: './age_verification.html',
  styleUrl: './age_verification.css',
})
export class AgeVerificationComponent {
  private readonly analytics = inject(ANALYTICS_DISPATCHER);
  private readonly dialog = viewChild.required<ElementRef<HTMLElement>>('dialog');

  readonly header = input.required<string>();
  readonly description = input<string>();
  // the name that the pages use
  readonly onVerification = output<{ status: boolean }>();

  protected readonly hasDescription = computed(() => isPresent(this.description()?.trim()));

  constructor() {
    // The question and not a button: a visitor who is just pressing Enter or Space has answered nothing.
    afterNextRender(() => this.dialog().nativeElement.focus());
  }

  onVerificationCallback(status: boolean): void {
    this.analytics.trackEvent('age_verification', 'status', status);
    this.onVerification.emit({ status });
  }
}
