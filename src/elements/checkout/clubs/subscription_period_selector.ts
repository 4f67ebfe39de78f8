import { Component, computed, input } from '@angular/core';
import { FoldedChoice } from '../choice/folded_choice';
import { CheckoutStepComponent } from '../step';

const UNTIL_CANCELED = 0;

/** For how many cycles somebody joins a club. */
@Component({
  selector: 'ov-subscription-period-selector',
  imports: [FoldedChoice],
  template: `
    <p class="ov-prompt">Choose the subscription period</p>
    <ov-folded-choice
      currentHook="current-subscription-period-container"
      iconHook="select-address-icon"
      optionHook="subscription-period-option"
      [options]="options()"
      [current]="currentPeriod()"
      (chosen)="cycleChanged()($event)"
    >
      <ng-template let-cycles>{{ cycles === untilCanceled ? 'Until canceled' : cycles + ' ' + billingCycle() + ' cycles' }}</ng-template>
    </ov-folded-choice>
  `,
  styleUrl: './prompt.css',
})
export class SubscriptionPeriodSelectorComponent extends CheckoutStepComponent {
  /** "month" or "monthly", as the club says it. */
  readonly billingCycle = input('');
  readonly limitedCycleOptions = input.required<readonly number[]>();
  readonly cycleChanged = input.required<(cycles: number) => void>();

  protected readonly untilCanceled = UNTIL_CANCELED;
  protected readonly options = computed(() => [UNTIL_CANCELED, ...this.limitedCycleOptions()]);
  protected readonly currentPeriod = computed(() => this.checkoutData().limited_cycles ?? UNTIL_CANCELED);

  override readonly title = computed(() => 'Subscription period');
  override readonly isOptional = true;
  override readonly hasValue = computed(() => this.currentPeriod() !== UNTIL_CANCELED);
}
