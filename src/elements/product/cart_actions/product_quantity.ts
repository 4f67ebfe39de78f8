import { Component, computed, type ElementRef, input, linkedSignal, output, signal, viewChild } from '@angular/core';
import { mdiMenuDown } from '@mdi/js';
import { type ProductRecord } from '../../../platform/records/product_records';
import { type ProductModel } from '../../../common/products/product_model';
import { fromJson } from '../../../common/ui/from_json';
import { Icon } from '../../../common/ui/icon/icon';
import { StopEventDirective } from '../../../common/ui/stop_event';
import { MerchantColors } from '../../../common/ui/theme/merchant_colors';
import { followedProduct } from '../followed_product';

const MOST = 30;
let names = 0;

/** How many of a cart line, with a list to choose from. It only tells the choice; the host changes the line. */
@Component({
  selector: 'ov-product-quantity',
  imports: [Icon, StopEventDirective],
  hostDirectives: [MerchantColors],
  templateUrl: './product_quantity.html',
  styleUrls: ['../look.css', './product_quantity.css'],
  host: { '(keydown.escape)': 'leaveList($event)' },
})
export class ProductQuantityComponent {
  readonly product = input(undefined, { transform: fromJson<ProductRecord | ProductModel> });
  readonly quantity = input<number | string | null>(1);
  readonly styleGuide = input<string | null>();
  /** For hosts that cannot listen to the element's events. */
  readonly onCurrentOptionClicked = input<(() => void) | null>();
  readonly onOptionSelected = input<((product: ProductRecord | ProductModel | undefined, quantity: number) => void) | null>();
  readonly currentOptionClicked = output();
  readonly optionSelected = output<number>();

  private readonly box = viewChild.required<ElementRef<HTMLElement>>('box');
  private readonly model = followedProduct(this.product);
  private readonly stock = computed(() => Number(this.model()?.option?.quantity ?? 0));

  protected readonly nameId = `ov-quantity-${names++}`;
  protected readonly icons = { mdiMenuDown };
  protected readonly shown = linkedSignal(() => Number(this.quantity()) || this.model()?.quantity);
  protected readonly choices = computed(() => {
    const step = this.model()?.quantityStep ?? 1;
    return Array.from({ length: Math.max(0, Math.min(Math.floor(this.stock() / step), MOST)) }, (_, index) => (index + 1) * step);
  });
  protected readonly canOpen = computed(() => this.choices().length > 1);
  protected readonly isOpen = signal(false);
  /** Where there is more room: at the foot of a full cart stands its sum. */
  protected readonly opensUpwards = signal(false);

  protected toggle(): void {
    if (!this.canOpen()) return;
    const { top, bottom } = this.box().nativeElement.getBoundingClientRect();
    this.opensUpwards.set(top > window.innerHeight - bottom);
    this.isOpen.update(isOpen => !isOpen);
    this.onCurrentOptionClicked()?.();
    this.currentOptionClicked.emit();
  }

  /** What is around the list closes with Escape, too, but not with the same press. */
  protected leaveList(event: Event): void {
    if (!this.isOpen()) return;
    event.preventDefault();
    this.box().nativeElement.focus();
    this.choose(this.shown()!);
  }

  protected choose(quantity: number): void {
    this.shown.set(quantity);
    this.isOpen.set(false);
    this.onOptionSelected()?.(this.product(), quantity);
    this.optionSelected.emit(quantity);
  }
}
