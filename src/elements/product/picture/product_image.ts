import { Component, computed, input, linkedSignal } from '@angular/core';
import { settings } from '../../../../settings';
import { type ProductModel } from '../../../common/products/product_model';
import { type ProductRecord } from '../../../platform/records/product_records';
import { fromJson } from '../../../common/ui/from_json';
import { followedProduct } from '../followed_product';
import { readingStop } from '../item/card';
import { placeholderFile, placeholderKind } from './placeholder_kind';
import { shownPictures } from './shown_pictures';

/** Which of the three layers show. */
interface Layers {
  isMainLoaded: boolean;
  main: boolean;
  preload: boolean;
  placeholder: boolean;
}

const NOTHING_LOADED: Layers = { isMainLoaded: false, main: false, preload: false, placeholder: true };
const MAIN_LOADED: Layers = { isMainLoaded: true, main: true, preload: false, placeholder: false };

/**
 * A product's picture. It fills the positioned box around it, so its place is there before it has loaded; until then
 * a drawing of the kind of product shows, or a smaller picture that is likely to be in the browser's cache.
 */
@Component({
  selector: 'ov-product-image',
  templateUrl: './product_image.html',
  styleUrl: './product_image.css',
})
export class ProductImageComponent {
  protected readonly tabStop = readingStop();
  readonly product = input(undefined, { transform: fromJson<ProductRecord | ProductModel> });
  readonly size = input<string | null>();
  readonly preloadImageSize = input<string | null>();

  private readonly model = followedProduct(this.product);
  protected readonly name = computed(() => this.model()?.name);
  protected readonly mainAddress = computed(() => addressOf(this.model(), this.size() || 'large'));
  protected readonly preloadAddress = computed(() => addressOf(this.model(), this.preloadImageSize()));
  protected readonly kind = computed(() => {
    const model = this.model();
    return model && placeholderKind(model);
  });

  protected readonly layers = linkedSignal({
    source: this.mainAddress,
    computation: address => (address && shownPictures().has(address) ? MAIN_LOADED : NOTHING_LOADED),
  });

  protected showMain(): void {
    this.layers.set(MAIN_LOADED);
  }

  protected giveUpMain(): void {
    this.layers.update(layers => ({ ...layers, main: false, placeholder: true }));
  }

  protected showPreload(isLoaded: boolean): void {
    if (!this.layers().isMainLoaded) this.layers.update(layers => ({ ...layers, preload: isLoaded, placeholder: !isLoaded }));
  }

  protected placeholderOf(kind: string): string {
    return `url("${settings.widgetHostProduction}/${placeholderFile(kind)}")`;
  }
}

function addressOf(model: ProductModel | undefined, size: string | null | undefined): string | undefined {
  return size ? (model?.optionDisplayData.images?.primary?.[size] ?? model?.images?.primary?.[size]) : undefined;
}
