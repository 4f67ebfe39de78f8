import { Component, computed, effect, type ElementRef, inject, input, linkedSignal, signal, untracked, viewChild } from '@angular/core';
import { mdiCheckCircle, mdiCircleOutline } from '@mdi/js';
import { ElementsConfigManager } from '../../../platform/configuration/elements_config_manager';
import { type ProductOption, type ProductRecord } from '../../../platform/records/product_records';
import { sameId } from '../../../platform/records/same_id';
import { LoadFailed } from '../../../common/loading/load_failed';
import { loaded } from '../../../common/loading/loaded';
import { ProductModel } from '../../../common/products/product_model';
import { ElementsActionsService } from '../../../common/actions/elements_actions_service';
import { SarvikApiService } from '../../../common/api/sarvik_api_service';
import { CustomerManager } from '../../../common/customer/customer_manager';
import { ContentLoadingPlaceholderComponent } from '../../../common/ui/content_loading_placeholder';
import { fromJson } from '../../../common/ui/from_json';
import { Icon } from '../../../common/ui/icon/icon';
import { MerchantColors } from '../../../common/ui/theme/merchant_colors';
import { getProductPriceRules } from '../product_calls';
import { TooltipDirective } from '../../../common/ui/tooltip/tooltip';
import { NextMonthPricingPipe } from './next_month_pricing_pipe';
import { PriceRuleGroups } from './price_rule_groups';
import { type PriceRule, type PricingPeriod } from './price_rule_records';
import { ProductPriceRuleComponent } from './product_price_rule';
import { ProductPriceRuleCartActionComponent } from './product_price_rule_cart_action';
import { ProductPriceRuleNextDiscountReflectionComponent } from './product_price_rule_next_discount_reflection';

const PRICING_PERIODS: readonly { period: PricingPeriod; title: string }[] = [
  { period: 'previous', title: 'Last month' },
  { period: 'current', title: 'Current month' },
  { period: 'next', title: 'Next month' },
];

/** What an option costs by the case, in a mix or next month, and how far the cart is from a better price. */
@Component({
  selector: 'ov-product-price-rules',
  imports: [
    ContentLoadingPlaceholderComponent,
    Icon,
    LoadFailed,
    NextMonthPricingPipe,
    ProductPriceRuleCartActionComponent,
    ProductPriceRuleComponent,
    ProductPriceRuleNextDiscountReflectionComponent,
    TooltipDirective,
  ],
  hostDirectives: [MerchantColors],
  templateUrl: './product_price_rules.html',
  styleUrls: ['../look.css', './product_price_rules.css'],
})
export class ProductPriceRulesComponent {
  private readonly api = inject(SarvikApiService);
  private readonly actions = inject(ElementsActionsService);
  private readonly configManager = inject(ElementsConfigManager);
  private readonly customerManager = inject(CustomerManager);

  readonly option = input(undefined, { transform: fromJson<ProductOption> });
  readonly product = input(undefined, { transform: fromJson<ProductRecord | ProductModel> });

  protected readonly icons = { mdiCheckCircle, mdiCircleOutline };
  protected readonly pricingPeriods = PRICING_PERIODS;
  protected readonly activePricingPeriod = signal<PricingPeriod>('current');
  private readonly optionId = computed(() => this.option()?.option_id);

  /** Another record of the same option is no reason to begin again. */
  protected readonly myProduct = linkedSignal<{ optionId: unknown; product: ProductRecord | ProductModel | undefined }, ProductModel | undefined>({
    source: () => ({ optionId: this.optionId(), product: this.product() }),
    computation: ({ optionId, product }, previous) =>
      previous?.value && sameId(previous.source.optionId, optionId) ? previous.value : product && new ProductModel(product),
  });

  protected readonly priceRules = loaded({
    for: () => {
      const option = this.option();
      if (option?.option_id == null) return undefined;
      const store = this.customerManager.customer.merchant?.id;
      return { merchantId: option.merchant_id, optionId: option.option_id, period: this.activePricingPeriod(), actingAs: store && `${store}_merchant` };
    },
    ask: ({ merchantId, optionId, period, actingAs }) => getProductPriceRules(this.api, merchantId, optionId, period, actingAs || undefined),
  });
  protected readonly isLoading = computed(() => this.priceRules.state() === 'loading');

  /** The last answer's, also while the next is on its way: what stands below the list stays. */
  protected readonly groups = linkedSignal<PriceRule[] | undefined, PriceRuleGroups | undefined>({
    source: this.priceRules.value,
    // Untracked, or each choice of a tab would begin with new groups.
    computation: (rules, previous) =>
      untracked(() => {
        const product = this.myProduct();
        return rules && product ? new PriceRuleGroups(product, this.actions, rules) : previous?.value;
      }),
  });
  protected readonly loadedInitialPriceRules = linkedSignal<{ optionId: unknown; hasAnswer: boolean }, boolean>({
    source: () => ({ optionId: this.optionId(), hasAnswer: !!this.priceRules.value() }),
    computation: ({ optionId, hasAnswer }, previous) => hasAnswer || (!!previous?.value && sameId(previous.source.optionId, optionId)),
  });
  protected readonly currentPriceGroup = computed(() => this.groups()?.currentGroup);
  protected readonly units = computed(() => this.myProduct()?.unitsOfMeasure ?? []);
  protected readonly showCartAction = computed(
    () => !!this.configManager.displayOnlyPriceRules && this.units().length > 0 && !!this.currentPriceGroup()?.hasStockUnits,
  );
  protected readonly showPeriods = computed(
    () => !!this.configManager.portfolioMode && !!this.configManager.productPageDisplayConfig?.['showNextMonthPricing'],
  );
  private readonly hasNextMonthPricing = computed(() => !!this.option()?.available_price_periods?.next);
  protected readonly emptyNotice = computed(() => {
    if (this.groups()?.hasGroups) return '';
    return { previous: 'No previous month pricing currently available', current: '', next: 'Currently unavailable' }[this.activePricingPeriod()];
  });

  /** A store without price rules leaves no gap. */
  protected readonly hasList = computed(() => !!this.groups()?.hasGroups || !!this.emptyNotice());

  private readonly list = viewChild<ElementRef<HTMLElement>>('list');
  protected readonly loadedPriceRulesHeight = signal<number | undefined>(undefined);

  constructor() {
    effect(() => {
      // The old list still stands at this moment, and the placeholder takes over its height.
      const height = this.isLoading() && untracked(this.list)?.nativeElement.offsetHeight;
      if (height) this.loadedPriceRulesHeight.set(height);
    });
  }

  protected toggleNextMonthPricing(period: PricingPeriod): void {
    if (period === 'next' && !this.hasNextMonthPricing()) return;
    if (period === this.activePricingPeriod()) this.priceRules.reload();
    else this.activePricingPeriod.set(period);
  }

  protected nextMonthTooltip(period: PricingPeriod): string {
    return period === 'next' && !this.hasNextMonthPricing() ? 'Currently unavailable' : '';
  }

  protected getMonthPricing(): Date {
    return new Date();
  }
}
