import { Component, computed, inject, input } from '@angular/core';
import { ElementsConfigManager } from '../../../platform/configuration/elements_config_manager';
import { type ProductModel } from '../../../common/products/product_model';
import { ProductItemListsComponent } from '../../product_lists/product_item_lists';
import { ProductBadgeIconsComponent, ProductBadgesComponent } from '../later_elements';
import { ProductBadgeComponent } from '../marks/product_badge';
import { ProductItemFavoriteComponent } from '../marks/product_item_favorite';
import { ProductItemRatingComponent } from '../marks/product_item_rating';
import { ProductImageComponent } from '../picture/product_image';
import { PRODUCT_PLACE } from './product_place';
import { ProductStaffPickComponent } from './product_staff_pick';

/** The bottle with its marks around it. */
@Component({
  selector: 'ov-product-page-picture',
  imports: [
    ProductBadgeComponent,
    ProductBadgeIconsComponent,
    ProductBadgesComponent,
    ProductImageComponent,
    ProductItemFavoriteComponent,
    ProductItemListsComponent,
    ProductItemRatingComponent,
    ProductStaffPickComponent,
  ],
  templateUrl: './product_page_picture.html',
  styleUrl: './product_page_picture.css',
})
export class ProductPagePictureComponent {
  private readonly configManager = inject(ElementsConfigManager);

  private readonly place = inject(PRODUCT_PLACE, { optional: true });

  readonly product = input.required<ProductModel>();

  private readonly shows = computed(() => this.configManager.productPageDisplayConfig ?? {});
  protected readonly showRating = computed(() => !!this.shows()['showRating'] && this.place?.showRatings() !== false);
  protected readonly showBadges = computed(() => !!this.shows()['showBadges']);
  protected readonly showFavorite = computed(() => !!this.shows()['showFavorite']);
}
