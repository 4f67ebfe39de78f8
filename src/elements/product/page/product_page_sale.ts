import { Component, computed, inject, input, output } from '@angular/core';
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
})
export class ProductPageSaleComponent {
  private readonly cartStore = inject(CART_STORE);
  private readonly configManager = inject(ElementsConfigManager);

  readonly product = input.required<ProductModel>();
  readonly selectedModifiers = input.required<ProductModifier[]>();
  readonly modifiersChanged = output<ProductModifier[]>();
  readonly switchStore = output<StoreSwitch>();

  protected readonly place = inject(PRODUCT_PLACE, { optional: true });

  private readonly shows = computed(() => this.configManager.productPageDisplayConfig ?? {});
  private readonly isOnWeb = computed(() => !this.configManager.isMobileApp);
  private readonly isOutOfStock = computed(() => this.cartStore.isOutOfStock(this.product()));

  protected readonly specialOrder = computed(() => this.product().preOrderDetails['available_text'] as string | undefined);
  protected readonly showModifiers = computed(() => !!this.shows()['showModifiers']);
  protected readonly showPriceRules = computed(() => !!this.shows()['showPriceRules']);
  protected readonly showSubscribeToBackToStock = computed(() => this.isOnWeb() && this.mayWaitForStock() && this.isOutOfStock());
  /** A screen has room for one of the two. */
  protected readonly showCartActions = computed(() => !this.configManager.displayOnlyPriceRules && !(this.place && this.showSubscribeToBackToStock()));
  private readonly showOfferTypes = computed(() => this.isOnWeb() && !!this.shows()['showOfferTypes']);
  protected readonly showOffers = computed(() => this.showOfferTypes() && !this.isOutOfStock());
  protected readonly showOtherStores = computed(() => !this.place && this.showOfferTypes() && !!this.configManager.showCheckAvailabilityButton);
  protected readonly icons = { mdiCart, mdiCheckCircle, mdiInformationOutline };
  protected readonly isInCart = computed(() => this.cartStore.numberOfItemsInCart(this.product()) > 0);

  private mayWaitForStock(): boolean {
    return this.place ? this.place.showSubscribeToBackToStock() : !!this.configManager.showSubscribeToBackToStock;
  }
}
