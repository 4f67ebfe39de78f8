import { Component, computed, DestroyRef, forwardRef, inject, input, linkedSignal, output, signal } from '@angular/core';
import { mdiCart, mdiCheckCircle, mdiInformationOutline } from '@mdi/js';
import { ElementsConfigManager } from '../../../platform/configuration/elements_config_manager';
import { type ProductModifier } from '../../../platform/records/product_records';
import { CART_STORE } from '../../../common/cart_store';
import { type ProductModel } from '../../../common/products/product_model';
import { ContentLoadingPlaceholderComponent } from '../../../common/ui/content_loading_placeholder';
import { Icon } from '../../../common/ui/icon/icon';
import { ProductCartActionsComponent } from '../cart_actions/product_cart_actions';
import {
  OfferTypeOffersContainerComponent,
  OtherStoresProductAvailabilityComponent,
  ProductAvailabilityNotificationComponent,
  ProductPriceRulesComponent,
} from '../later_elements';
import { ProductModifiersSelectorComponent } from '../modifiers/product_modifiers_selector';
import { ProductPriceDiscountComponent } from '../options/product_price_discount';
import { rulesHeights, RULES_PATIENCE_MS } from '../price_rules/rules_heights';
import { RULES_WATCHER } from '../price_rules/rules_watcher';
import { type StoreSwitch } from '../../../platform/records/merchant_model';
import { PRODUCT_PLACE } from './product_place';

/** What a product costs and every way to get it. */
@Component({
  selector: 'ov-product-page-sale',
  imports: [
    ContentLoadingPlaceholderComponent,
    Icon,
    OfferTypeOffersContainerComponent,
    OtherStoresProductAvailabilityComponent,
    ProductAvailabilityNotificationComponent,
    ProductCartActionsComponent,
    ProductModifiersSelectorComponent,
    ProductPriceDiscountComponent,
    ProductPriceRulesComponent,
  ],
  templateUrl: './product_page_sale.html',
  styleUrl: './product_page_sale.css',
  host: { '[style]': 'placeOfRules()', '[class.ov-has-late-rules]': 'areRulesLate()' },
  providers: [{ provide: RULES_WATCHER, useExisting: forwardRef(() => ProductPageSaleComponent) }],
})
export class ProductPageSaleComponent {
  private readonly cartStore = inject(CART_STORE);
  private readonly configManager = inject(ElementsConfigManager);

  readonly product = input.required<ProductModel>();
  readonly selectedModifiers = input.required<ProductModifier[]>();
  readonly modifiersChanged = output<ProductModifier[]>();
  readonly switchStore = output<StoreSwitch>();

  protected readonly place = inject(PRODUCT_PLACE, { optional: true });

  // ---- The cart button comes with the prices above it, which would push it down

  /** How high they were shown before; undefined on the first visit. */
  private readonly rulesHeight = computed(() => rulesHeights().get(String(this.product().currentOptionId)));
  protected readonly placeOfRules = computed(() => {
    const height = this.rulesHeight();
    if (height === undefined) return {};
    return { '--ov-rules-height': `${height}px`, ...(height === 0 && { '--ov-rules-display': 'none' }) };
  });
  readonly hasRules = signal(false);
  private readonly isOutOfPatience = signal(false);
  /**
   * Whether the prices stand above the button or, when they come after it, below. Once the button is there it stays, also for another
   * option.
   */
  private readonly rulesSide = linkedSignal<'above' | 'below' | undefined, 'above' | 'below' | undefined>({
    source: () => {
      if (!this.showPriceRules() || this.hasRules() || this.rulesHeight()) return 'above';
      return this.isOutOfPatience() || this.rulesHeight() === 0 ? 'below' : undefined;
    },
    computation: (side, before) => before?.value ?? side,
  });
  protected readonly areRulesLate = computed(() => this.rulesSide() === 'below');

  constructor() {
    const patience = setTimeout(() => this.isOutOfPatience.set(true), RULES_PATIENCE_MS);
    inject(DestroyRef).onDestroy(() => clearTimeout(patience));
  }

  private readonly shows = computed(() => this.configManager.productPageDisplayConfig ?? {});
  private readonly isOnWeb = computed(() => !this.configManager.isMobileApp);
  private readonly isOutOfStock = computed(() => this.cartStore.isOutOfStock(this.product()));

  protected readonly specialOrder = computed(() => this.product().preOrderDetails['available_text'] as string | undefined);
  protected readonly showModifiers = computed(() => !!this.shows()['showModifiers']);
  protected readonly showPriceRules = computed(() => !!this.shows()['showPriceRules']);
  protected readonly showSubscribeToBackToStock = computed(() => this.isOnWeb() && this.mayWaitForStock() && this.isOutOfStock());
  /** A screen has room for one of the two. */
  protected readonly showCartActions = computed(
    () => !!this.rulesSide() && !this.configManager.displayOnlyPriceRules && !(this.place && this.showSubscribeToBackToStock()),
  );
  private readonly showOfferTypes = computed(() => this.isOnWeb() && !!this.shows()['showOfferTypes']);
  protected readonly showOffers = computed(() => this.showOfferTypes() && !this.isOutOfStock());
  protected readonly showOtherStores = computed(() => !this.place && this.showOfferTypes() && !!this.configManager.showCheckAvailabilityButton);
  protected readonly icons = { mdiCart, mdiCheckCircle, mdiInformationOutline };
  protected readonly isInCart = computed(() => this.cartStore.numberOfItemsInCart(this.product()) > 0);

  private mayWaitForStock(): boolean {
    return this.place ? this.place.showSubscribeToBackToStock() : !!this.configManager.showSubscribeToBackToStock;
  }
}
