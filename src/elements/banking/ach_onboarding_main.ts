import { afterNextRender, Component, computed, ElementRef, inject, Injector, output, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { mdiBankPlus, mdiCheckCircleOutline } from '@mdi/js';
import { ElementsConfigManager } from '../../platform/configuration/elements_config_manager';
import { type PaymentMethod } from '../../platform/records/payment_method';
import { CustomerManager } from '../../common/customer/customer_manager';
import { Icon } from '../../common/ui/icon/icon';
import { AchOnboardingBankInfoComponent } from './ach_onboarding_bank_info';
import { AchOnboardingOwnerVerificationComponent } from './ach_onboarding_owner_verification';

type Step = 'gettingStarted' | 'addAch' | 'verification' | 'confirmation';

/** Connects a bank account: its details, then the proof that it belongs to the business. */
@Component({
  selector: 'ov-ach-onboarding-main',
  imports: [AchOnboardingBankInfoComponent, AchOnboardingOwnerVerificationComponent, Icon, MatButton],
  template: `
    @switch (step()) {
      @case ('gettingStarted') {
        <section class="ov-onboarding-card">
          <ov-icon class="ov-onboarding-icon" [path]="icons.mdiBankPlus" />
          <div class="ov-onboarding-texts">
            <h3 class="ov-onboarding-title">Connect a bank account</h3>
            <p class="ov-onboarding-text">Let's connect your bank account for payments</p>
          </div>
          <button type="button" matButton="outlined" (click)="start()">Continue</button>
        </section>
      }
      @case ('addAch') {
        <ov-ach-onboarding-bank-info [customer]="customers.customer" [merchant]="merchant()" (newPaymentMethodAdded)="takeAccount($event)" />
      }
      @case ('verification') {
        <ov-ach-onboarding-owner-verification [paymentMethod]="newAchMethod()" (verificationSubmitted)="confirm()">
          <button type="button" matButton="outlined" (click)="leave()">Later</button>
        </ov-ach-onboarding-owner-verification>
      }
      @case ('confirmation') {
        <section class="ov-onboarding-card" role="status">
          <ov-icon class="ov-onboarding-icon" [path]="icons.mdiCheckCircleOutline" />
          <h3 class="ov-onboarding-title">Thank you!</h3>
        </section>
      }
    }
  `,
  styleUrl: './ach_onboarding.css',
  host: { tabindex: '-1' },
})
export class AchOnboardingMainComponent {
  private readonly configManager = inject(ElementsConfigManager);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  protected readonly customers = inject(CustomerManager);

  /** True from the first step until the account is connected or the customer gives up. */
  readonly inProgress = output<boolean>();

  protected readonly icons = { mdiBankPlus, mdiCheckCircleOutline };
  protected readonly merchant = computed(() => this.configManager.actualEntity);
  protected readonly step = signal<Step>('gettingStarted');
  protected readonly newAchMethod = signal<PaymentMethod | undefined>(undefined);

  protected start(): void {
    this.goTo('addAch');
    this.inProgress.emit(true);
  }

  protected takeAccount(methods: PaymentMethod[] | null): void {
    if (!methods) return this.leave();
    this.newAchMethod.set(methods.find(({ isNewPaymentMethod }) => isNewPaymentMethod));
    this.goTo('verification');
  }

  /** For an account that was connected without its document. */
  uploadDocument(account: PaymentMethod): void {
    this.newAchMethod.set(account);
    this.goTo('verification');
    this.inProgress.emit(true);
  }

  protected leave(): void {
    this.goTo('gettingStarted');
    this.inProgress.emit(false);
  }

  protected confirm(): void {
    this.customers.refreshCustomer();
    this.goTo('confirmation');
    this.inProgress.emit(false);
  }

  /** The button that was pressed goes with its step, and the keyboard would start from the top of the page. */
  private goTo(step: Step): void {
    this.step.set(step);
    afterNextRender(() => this.element.focus({ preventScroll: true }), { injector: this.injector });
  }
}
