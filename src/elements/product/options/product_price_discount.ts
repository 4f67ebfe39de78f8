import { Component, computed, inject, input } from '@angular/core';
import { ElementsConfigManager } from '../../../platform/configuration/elements_config_manager';
import { OptionParamsHandlerService } from '../../../common/products/option_params_handler';
import { type ProductModifier, type ProductOption } from '../../../platform/records/product_records';
import { CART_STORE } from '../../../common/cart_store';
import { fromJson } from '../../../common/ui/from_json';
import { MerchantColors } from '../../../common/ui/theme/merchant_colors';
import { formatPrice } from '../../../common/products/format_price';
import { discountOf } from './discount';

/** The size of an option and what it costs with its modifiers; a discount shows what it cost before and what is saved. */
@Component({
  selector: 'ov-product-price-discount',
  hostDirectives: [MerchantColors],
  templateUrl: './product_price_discount.html',
  styleUrls: ['../look.css', './product_price_discount.css'],
})
export class ProductPriceDiscountComponent {
  private readonly cartStore = inject(CART_STORE);
  private readonly configManager = inject(ElementsConfigManager);
  private readonly optionParams = inject(OptionParamsHandlerService);

  readonly option = input({}, { transform: (option: ProductOption | string | null | undefined) => fromJson<ProductOption>(option) ?? {} });
  readonly selectedProductModifiers = input(undefined, { transform: fromJson<ProductModifier[]> });
  /** The option whose size is shown in place of the priced one's. */
  readonly displayParams = input(undefined, { transform: fromJson<ProductOption> });
  /** Pages set these two; the option's own prices hold. */
  readonly price = input<unknown>();
  readonly discountPrice = input<unknown>();

  private readonly sizeParams = computed(() => this.displayParams() ?? this.option());
  protected readonly size = computed(() => (this.optionParams.isSizeAvailable(this.sizeParams()) ? this.optionParams.getHumanizedSize(this.sizeParams()) : ''));

  private readonly modifiersPrice = computed(() => this.cartStore.calculateModifiersPrice(this.selectedProductModifiers()));
  protected readonly displayPricing = computed(() => !this.configManager.displayOnlyPriceRules && this.option().price != null);
  protected readonly mainPrice = computed(() => this.withModifiers(this.option().price));
  protected readonly originalPrice = computed(() => this.withModifiers(this.option().original_price));
  protected readonly discount = computed(() => {
    const discount = discountOf(this.option());
    return discount && `Save ${formatPrice(discount.saved)} (${discount.percentage}%)`;
  });

  private withModifiers(price: number | null | undefined): string {
    return formatPrice(Number(price ?? 0) + this.modifiersPrice());
  }
}
