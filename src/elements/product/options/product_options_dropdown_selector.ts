import { afterNextRender, Component, computed, ElementRef, inject, Injector, input, signal } from '@angular/core';
import { mdiChevronDown } from '@mdi/js';
import { sameId } from '../../../platform/records/same_id';
import { type ProductOption } from '../../../platform/records/product_records';
import { type ProductModel } from '../../../common/products/product_model';
import { Icon } from '../../../common/ui/icon/icon';
import { StopEventDirective } from '../../../common/ui/stop_event';
import { followedProduct, productChanged } from '../followed_product';
import { ProductOptionDropdownItemComponent } from './product_option_dropdown_item';

/** The options of a product where there is only one line for them. The choice is made in the product itself. */
@Component({
  selector: 'ov-product-options-dropdown-selector',
  imports: [Icon, ProductOptionDropdownItemComponent, StopEventDirective],
  templateUrl: './product_options_dropdown_selector.html',
  styleUrl: './product_options_dropdown_selector.css',
  host: { '(keydown.escape)': 'close()' },
})
export class ProductOptionsDropdownSelectorComponent {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  readonly product = input.required<ProductModel>();
  private readonly model = followedProduct(this.product);

  protected readonly icons = { mdiChevronDown };
  protected readonly options = computed(() => this.model()?.merchantOptions ?? []);
  protected readonly current = computed(() => this.model()?.option);
  protected readonly canOpen = computed(() => this.options().length > 1);
  protected readonly isOpen = signal(false);

  protected open(): void {
    if (!this.canOpen()) return;
    this.isOpen.set(true);
    afterNextRender(
      () =>
        this.rows()
          .find(row => row.getAttribute('aria-selected') === 'true')
          ?.focus(),
      { injector: this.injector },
    );
  }

  protected close(): void {
    if (!this.isOpen()) return;
    this.isOpen.set(false);
    this.element.querySelector<HTMLElement>('.ov-option-face')?.focus();
  }

  protected choose(option: ProductOption | undefined): void {
    this.product().loadProductOption(option?.option_id);
    this.close();
    productChanged();
  }

  protected move(event: Event, step: number): void {
    event.preventDefault();
    const rows = this.rows();
    rows[(rows.indexOf(document.activeElement as HTMLElement) + step + rows.length) % rows.length]?.focus();
  }

  protected isCurrent(option: ProductOption): boolean {
    return sameId(option.option_id, this.current()?.option_id);
  }

  private rows(): HTMLElement[] {
    return [...this.element.querySelectorAll<HTMLElement>('.product-option-item')];
  }
}
