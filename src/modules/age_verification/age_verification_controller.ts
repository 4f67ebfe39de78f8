import { Component, computed, DestroyRef, inject, signal } from '@angular/core';
import { AgeVerificationComponent } from '../../common/age_verification/age_verification';
import { BaseWidgetController } from '../../common/widget/base_widget_controller';
import { PageStates } from '../../common/widget/page_states';
import { type AgeQuestion } from '../../common/widget/widget_contracts';

/** The frame stays empty for this long, while the merchant's colours arrive. */
const QUESTION_DELAY_MS = 150;

/** Asks over the merchant's page. What follows an answer is up to the widget there, which then removes the frame. */
@Component({
  selector: 'ov-age-verification-page',
  imports: [AgeVerificationComponent],
  template: `
    @if (innerReadyCalled()) {
      <div id="ov-age-verification-wrapper">
        <ov-age-verification [header]="ageQuestionTitle()" [description]="ageQuestionDescription()" (onVerification)="ageCheck($event.status)" />
      </div>
    }
  `,
})
export class AgeVerificationController {
  private readonly widget = inject<BaseWidgetController<'AgeVerification'>>(BaseWidgetController);
  private readonly states = inject(PageStates);
  private readonly question = computed(() => readQuestion(this.states.current()?.params['age_params']));
  protected readonly ageQuestionTitle = computed(() => this.question().header);
  protected readonly ageQuestionDescription = computed(() => this.question().description);
  protected readonly innerReadyCalled = signal(false);

  constructor() {
    void this.widget.notifyReady();
    const timer = setTimeout(() => this.innerReadyCalled.set(true), QUESTION_DELAY_MS);
    inject(DestroyRef).onDestroy(() => clearTimeout(timer));
  }

  protected ageCheck(status: boolean): void {
    void this.widget.makeCall(status ? 'onLegalAge' : 'onUnderAge');
  }
}

/** The address may hold anything, and a gate without a question would lock everybody out. */
function readQuestion(text: string | undefined): AgeQuestion {
  let question: Partial<Record<keyof AgeQuestion, unknown>> = {};
  try {
    question = Object(JSON.parse(text ?? '')) as typeof question;
  } catch {
    // The usual question does.
  }
  const { header } = question;
  const description = typeof question.description === 'string' ? question.description : '';
  // A merchant may leave the question out and say it all in the description.
  const isAsked = typeof header === 'string' && Boolean(header || description.trim());
  return { header: isAsked ? header : 'Are you over 21?', description };
}
