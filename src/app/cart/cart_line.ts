import { Component, computed, inject, input, output } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { mdiMinus, mdiPlus, mdiStarCircleOutline, mdiTrashCanOutline } from '@mdi/js';
import { CART_STORE } from '../../common/cart_store';
import { lineTotal } from '../../common/ordering/price/line_price';
import { formatPrice } from '../../common/products/format_price';
import { type ProductModel } from '../../common/products/product_model';
import { productOptionLabel } from '../../common/texts/option_texts';
import { Icon } from '../../common/ui/icon/icon';
import { TooltipDirective } from '../../common/ui/tooltip/tooltip';
import { CartRefusalComponent } from '../../elements/product/cart_actions/cart_refusal';
import { CartRefusals } from '../../elements/product/cart_actions/cart_refusals';
import { ProductQuantityComponent } from '../../elements/product/cart_actions/product_quantity';
import { ProductImageComponent } from '../../elements/product/picture/product_image';

/** One line of the cart. It only asks for changes: the cart makes them, and the line then shows what has become of it. */
@Component({
  selector: 'ov-cart-line',
  imports: [CartRefusalComponent, Icon, MatIconButton, ProductImageComponent, ProductQuantityComponent, TooltipDirective],
  templateUrl: './cart_line.html',
  styleUrls: ['../../common/products/cart_line.css', './cart_line.css'],
})
export class CartLine {
  private readonly cart = inject(CART_STORE);
  private readonly refusals = inject(CartRefusals);

  readonly product = input.required<ProductModel>();
  /** Whether picture and name lead to the product. */
  readonly canOpen = input(false);
  readonly quantityChanged = output<number>();
  readonly removed = output();
  readonly opened = output();

  protected readonly icons = { mdiMinus, mdiPlus, mdiStarCircleOutline, mdiTrashCanOutline };
  protected readonly price = formatPrice;
  protected readonly optionLabel = computed(() => productOptionLabel(this.product().option, true));
  protected readonly quantity = computed(() => Number(this.product().quantity));
  protected readonly unitPrice = computed(() => this.product().option?.price ?? this.product().price);
  protected readonly total = computed(() => lineTotal(this.product()));
  private readonly stock = computed(() => Number(this.product().option?.quantity));
  protected readonly isSpecialOrder = computed(() => Boolean(this.product().preOrderDetails['till_available']));
  private readonly fewest = computed(() => this.product().quantityStep);
  protected readonly atLeast = computed(() => (this.quantity() <= this.fewest() ? 'Click on the trash bin to remove item from the cart' : null));
  protected readonly atMost = computed(() => {
    const left = this.stock() - this.quantity();
    return left >= 0 && left < this.fewest() ? `We only have ${this.stock()} units in stock` : null;
  });

  /** Counts from what has been asked for: a second press may come before the first one shows. */
  protected step(change: 1 | -1): void {
    const asked = this.cart.askedQuantity(this.product()) ?? this.quantity();
    this.ask(Math.max(asked + change * this.fewest(), this.fewest()));
  }

  protected ask(quantity: number): void {
    this.refusals.expectFor(this);
    this.quantityChanged.emit(quantity);
  }
}
