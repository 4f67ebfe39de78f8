import { Component, computed, ElementRef, inject, input, linkedSignal, output } from '@angular/core';
import { sameId } from '../../../platform/records/same_id';
import { ElementsConfigManager } from '../../../platform/configuration/elements_config_manager';
import { OptionParamsHandlerService } from '../../../common/products/option_params_handler';
import { type ProductOption } from '../../../platform/records/product_records';
import { Icon } from '../../../common/ui/icon/icon';
import { formatPrice } from '../../../common/products/format_price';
import { TooltipDirective } from '../../../common/ui/tooltip/tooltip';
import { scrollBehavior } from '../../../common/ui/motion';
import { VisibleName } from '../../../common/ui/visible_name';

/** A row of tabs, one for each option; a click or an arrow key chooses. */
@Component({
  selector: 'ov-product-options-selector',
  imports: [VisibleName, Icon, TooltipDirective],
  templateUrl: './product_options_selector.html',
  styleUrl: './product_options_selector.css',
  host: { role: 'group', 'aria-label': 'Options' },
})
export class ProductOptionsSelectorComponent {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly configManager = inject(ElementsConfigManager);
  private readonly optionParams = inject(OptionParamsHandlerService);

  // a choice shows at once, until the host sets another
  readonly givenOption = input<ProductOption>({}, { alias: 'selectedOption' });
  readonly options = input<ProductOption[]>([]);
  readonly optionChanged = output<ProductOption>();

  private readonly selectedOption = linkedSignal(() => this.givenOption());

  protected readonly tabs = computed(() =>
    this.options().map((option, position) => {
      const status = this.optionParams.getAvailabilityStatus(option);
      return {
        option,
        status,
        name: `Product Option ${position}: ${this.optionParams.getOptionFullLabel(option)} - ${status}`,
        firstLine: this.firstLine(option),
        price: option.price && !this.configManager.displayOnlyPriceRules ? formatPrice(option.price) : null,
        tags: this.optionParams.getTagsForOption(option),
        isAvailable: this.optionParams.isAvailable(option) || !!option.preorder_details,
      };
    }),
  );

  protected isCurrentOption(option: ProductOption): boolean {
    return sameId(option.option_id, this.selectedOption().option_id);
  }

  protected optionSelected(option: ProductOption, tab: Element | undefined): void {
    this.selectedOption.set(option);
    this.optionChanged.emit(option);
    // The page itself moves for a hidden tab only: the shopper is on the way to the buy button.
    tab?.scrollIntoView({ behavior: scrollBehavior(), block: 'nearest', inline: 'center' });
  }

  protected move(event: Event, position: number): void {
    const count = this.options().length;
    const target = (position + count) % count;
    const tab = this.element.querySelectorAll<HTMLElement>('.ov-option-tab')[target];
    event.preventDefault();
    tab?.focus({ preventScroll: true });
    this.optionSelected(this.options()[target]!, tab);
  }

  /** `750 mL, 2019`, `6 pack 12 oz, Can`. */
  private firstLine(option: ProductOption): string {
    if (this.optionParams.isComboPack(option)) return this.optionParams.getHumanizedComboLabel(option);
    const hasSize = this.optionParams.shouldShowSize(option);
    const [vintage, unit] = [this.optionParams.getVintage(option), this.optionParams.getUnit(option)];
    return [hasSize && this.optionParams.getHumanizedSize(option), vintage && `${hasSize ? ', ' : ' '}${vintage}`, unit && `, ${unit}`]
      .filter(Boolean)
      .join('');
  }
}
