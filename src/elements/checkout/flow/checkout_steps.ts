import { afterNextRender, Component, computed, effect, ElementRef, inject, Injector, input, untracked } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { mdiAlertCircle, mdiCheckCircle, mdiChevronRight, mdiChevronUp, mdiPencil } from '@mdi/js';
import { ANALYTICS_DISPATCHER } from '../../../common/services/page_services';
import { SafeHtmlPipe } from '../../../common/markup/safe_html_pipe';
import { OpenForms } from '../../../common/ordering/choose/open_forms';
import { Icon } from '../../../common/ui/icon/icon';
import { TooltipDirective } from '../../../common/ui/tooltip/tooltip';
import { type CheckoutService } from '../checkout_service';
import { type CheckoutSection, type CheckoutStep } from '../step';
import { CheckoutStepsDirective } from './step_host';

/** The steps of a checkout, one of them open. */
@Component({
  selector: 'ov-checkout-steps',
  imports: [CheckoutStepsDirective, Icon, MatButton, SafeHtmlPipe, TooltipDirective],
  templateUrl: './checkout_steps.html',
  styleUrl: './checkout_steps.css',
})
export class CheckoutStepsComponent {
  private readonly analytics = inject(ANALYTICS_DISPATCHER);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  readonly checkoutService = input.required<CheckoutService>();

  protected readonly icons = { mdiChevronUp };
  protected readonly sections = computed(() => this.checkoutService().checkoutSteps());
  private readonly current = computed(() => this.checkoutService().progress.current());

  constructor() {
    inject(OpenForms).unfold = place => {
      const step = this.sections()
        .flatMap(({ steps }) => steps)
        .find(step => this.host.querySelector(`#${this.headerId(step)}-body`)?.contains(place));
      if (step && !step.alwaysOpen) this.checkoutService().progress.open(step);
    };
    let previous: CheckoutStep | undefined;
    effect(() => {
      const step = this.current();
      step?.instance()?.interacted.set(true);
      if (!step || step === previous) return;
      untracked(() => this.analytics.trackEvent('Checkout', 'StepChange', step.value));
      // Whoever answered a step with the keyboard goes on from the next one.
      if (previous && this.host.contains(document.activeElement)) {
        afterNextRender(() => this.host.querySelector<HTMLElement>(`#${this.headerId(step)}`)?.focus(), { injector: this.injector });
      }
      previous = step;
    });
  }

  protected headerId({ value }: CheckoutStep): string {
    return `ov-step-${value}`;
  }

  protected isCurrent(step: CheckoutStep): boolean {
    return this.current() === step;
  }

  protected isDisabled(step: CheckoutStep, section: CheckoutSection): boolean {
    const mustWait = this.checkoutService().shouldDisableExpantion(section === this.sections()[0]);
    return (mustWait || Boolean(step.noContent)) && !this.checkoutService().steps.description(step);
  }

  protected toggle(step: CheckoutStep): void {
    const { progress } = this.checkoutService();
    if (this.isCurrent(step)) progress.close();
    else if (!step.alwaysOpen) progress.open(step);
  }

  protected isInError(step: CheckoutStep): boolean {
    return this.checkoutService().error()?.value === step.value || this.isLeftEmpty(step);
  }

  private isLeftEmpty(step: CheckoutStep): boolean {
    const instance = step.instance();
    return !this.isCurrent(step) && Boolean(instance?.interacted()) && !instance?.isOptional && !instance?.hasValue();
  }

  protected indicatorOf(step: CheckoutStep): string {
    if (this.isCurrent(step)) return mdiPencil;
    if (step.instance()?.hasValue()) return mdiCheckCircle;
    return this.isLeftEmpty(step) ? mdiAlertCircle : mdiChevronRight;
  }
}
