import { afterNextRender, booleanAttribute, DestroyRef, Directive, inject, input, output, signal } from '@angular/core';
import { ElementsConfigManager } from '../../../../../web_platform/configuration/elements_config_manager';
import { type PaymentMethod } from '../../../../../web_platform/records/payment_method';
import { type Id } from '../../../../../web_platform/records/product_records';
import { ANALYTICS_DISPATCHER } from '../../../../common/services/page_services';
import { failureText } from '../../../core/api/failure_text';
import { CustomerManager } from '../../../core/customer/customer_manager';
import { type CustomerModel } from '../../../core/customer/customer_model';
import { RejectedDetails, type PaymentDetails, type PaymentFields, type PaymentGateway } from '../gateways/payment_gateway';
import { PaymentsService } from '../payments_service';

/**
 * What the forms for cards and bank accounts have in common:
 *
 * 1. The store's gateway draws its fields; then the form is ready.
 * 2. "Save" trades what was typed for a token and stores that on the server. Meanwhile the form is not ready.
 * 3. A refusal says why, and everything typed is still there. An answer that doesn't come can be given up.
 */
@Directive()
export abstract class NewPaymentMethodForm {
  readonly customer = input<CustomerModel | null>();
  readonly merchant = input<{ id?: Id } | null>();
  readonly showCancel = input(true, { transform: booleanAttribute });
  /** The customer's methods with the new one, or null when the shopper cancels. */
  readonly newPaymentMethodAdded = output<PaymentMethod[] | null>();

  protected readonly configManager = inject(ElementsConfigManager);
  private readonly customers = inject(CustomerManager);
  private readonly analytics = inject(ANALYTICS_DISPATCHER);
  private readonly payments = inject(PaymentsService);

  protected readonly gatewayName = this.configManager.currentPaymentGatewayName;
  private fields: PaymentFields | undefined;
  private isDestroyed = false;
  /** Only the newest attempt may tell how it ended. */
  private attempts = 0;

  protected readonly isReady = signal(false);
  protected readonly isSaving = signal(false);
  /** The gateway's fields can't be had. */
  protected readonly hasNoFields = signal(false);
  protected readonly errorMessage = signal('');
  protected readonly invalidFieldKeys = signal<readonly string[]>([]);

  constructor() {
    afterNextRender(() => void this.createFields());
    inject(DestroyRef).onDestroy(() => {
      this.isDestroyed = true;
      this.fields?.destroy?.();
    });
  }

  /** Undefined when the gateway offers none. */
  protected abstract draw(gateway: PaymentGateway): Promise<PaymentFields> | undefined;

  protected async createFields(): Promise<void> {
    this.hasNoFields.set(false);
    try {
      const fields = await this.draw(this.payments.gateway(this.gatewayName));
      if (this.isDestroyed) return fields?.destroy?.();
      this.fields = fields;
      this.isReady.set(!!fields);
    } catch (error) {
      console.error('The fields of the payment gateway could not be shown:', error);
      this.hasNoFields.set(true);
    }
  }

  protected async save(details: PaymentDetails): Promise<void> {
    if (!this.fields || !this.isReady()) return;
    const attempt = ++this.attempts;
    this.isReady.set(false);
    this.isSaving.set(true);
    this.invalidFieldKeys.set([]);
    this.errorMessage.set('');
    try {
      const token = await this.fields.tokenize(details);
      // Given up meanwhile: nothing has been stored yet, and nothing will be.
      if (attempt !== this.attempts || !this.isSaving()) return;
      const methods = await this.vaultPaymentMethod(token);
      if (attempt !== this.attempts || this.isDestroyed) return;
      this.isReady.set(false);
      this.newPaymentMethodAdded.emit(methods);
    } catch (error) {
      if (attempt === this.attempts && this.isSaving()) this.fail(error);
    } finally {
      if (attempt === this.attempts) this.isSaving.set(false);
    }
  }

  private vaultPaymentMethod(paymentMethodNonce: Awaited<ReturnType<PaymentFields['tokenize']>>): PromiseLike<PaymentMethod[]> {
    const stored = this.customers.addPaymentMethod({ paymentGateway: this.gatewayName!, paymentMethodNonce });
    try {
      this.analytics.trackEvent('Customer', 'addCreditCard', String(this.customer()?.id ?? ''));
    } catch (error) {
      console.error('[vaultUsingRequestedMethod] failed to send track analytics', error);
    }
    return stored;
  }

  private fail(error: unknown): void {
    if (error instanceof RejectedDetails) this.invalidFieldKeys.set(error.invalidFieldKeys);
    this.errorMessage.set(error instanceof RejectedDetails ? error.message : failureText(error));
    this.isReady.set(true);
  }

  /** The shopper waits no longer. A method that the server stores all the same is still taken over. */
  protected giveUp(): void {
    this.isSaving.set(false);
    this.isReady.set(true);
    this.errorMessage.set('Your payment method was not saved. Please try again or use another one.');
  }

  protected cancel(): void {
    this.attempts++;
    this.newPaymentMethodAdded.emit(null);
  }
}
