import {
  Component,
  computed,
  createEnvironmentInjector,
  effect,
  EnvironmentInjector,
  inject,
  input,
  output,
  runInInjectionContext,
  signal,
} from '@angular/core';
import { ElementsConfigManager } from '../../../../web_platform/configuration/elements_config_manager';
import { type Id } from '../../../../web_platform/records/product_records';
import { MerchantService } from '../../core/merchants/merchant_service';
import { Themed } from '../../core/ui/theme/themed';
import { checkoutKind } from '../checkout_kinds';
import { type CheckoutService } from '../checkout_service';
import { CheckoutFlowComponent } from './checkout_flow';

/** The whole way from what is to be bought to the placed order. */
@Component({
  selector: 'ov-checkout',
  imports: [CheckoutFlowComponent],
  hostDirectives: [Themed],
  template: `
    @if (checkoutService(); as checkout) {
      <ov-checkout-flow [context]="kind()" [checkoutService]="checkout" (onGoBack)="onGoBack.emit()" (onContinueShopping)="onContinueShopping.emit()" />
    }
  `,
  host: { class: 'ov-element', style: 'display: block' },
})
export class CheckoutComponent {
  private readonly merchants = inject(MerchantService);
  private readonly configManager = inject(ElementsConfigManager);
  private readonly injector = inject(EnvironmentInjector);

  readonly merchantId = input<Id | null>();
  readonly context = input<string | null>();
  readonly contextId = input<Id | null>();
  /** Declared for its listeners. Nobody has to leave the checkout to sign in. */
  readonly goToLogin = output();
  // the phone app listens to this name
  readonly onGoBack = output();
  // the phone app listens to this name
  readonly onContinueShopping = output();

  protected readonly kind = computed(() => this.context() ?? '');
  private readonly isPortfolioMode = computed(() => Boolean(this.configManager.portfolioMode));
  protected readonly checkoutService = signal<CheckoutService | undefined>(undefined);

  constructor() {
    effect(onCleanup => {
      const [merchantId, context, contextId, isPortfolioMode] = [this.merchantId(), this.kind(), this.contextId() ?? undefined, this.isPortfolioMode()];
      if (!merchantId) return;
      // All that belongs to the purchase ends with it.
      const injector = createEnvironmentInjector([], this.injector);
      onCleanup(() => injector.destroy());
      void Promise.all([this.merchants.getMerchant(merchantId), checkoutKind(context, isPortfolioMode)]).then(([merchant, Kind]) => {
        if (injector.destroyed) return;
        const purchase = { merchant, merchantId: merchant.merchantIdForContext(context) ?? merchantId, context, contextId };
        const checkout = runInInjectionContext(injector, () => new Kind(purchase));
        this.checkoutService.set(checkout);
        void checkout.load();
      });
    });
  }
}
