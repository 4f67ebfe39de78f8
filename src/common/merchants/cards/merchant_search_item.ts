import { booleanAttribute, Component, computed, input, output } from '@angular/core';
import { mdiChevronRight, mdiGlassCocktail, mdiStorefront } from '@mdi/js';
import { Address2ndLinePipe, HighlightPipe } from '../../filters/pipes';
import { merchantTypeIcon } from '../../filters/place_filters';
import { Icon } from '../../ui/icon/icon';
import { type CardStore } from './card_store';
import { MerchantStatus } from './merchant_status';

/** A store among those that a search has found, with the shopper's words marked. */
@Component({
  selector: 'ov-merchant-search-item',
  imports: [Address2ndLinePipe, HighlightPipe, Icon, MerchantStatus],
  template: `
    <button type="button" [class.selected-merchant]="isSelected()" [attr.aria-current]="isSelected() || null" (click)="selected.emit(merchant())">
      <ov-icon class="ov-item-type" [path]="typeIcon()" />
      <span class="ov-item-text">
        <span class="ov-item-name" data-hook="merchant-name" [innerHTML]="merchant().name | highlight: searchTerm()"></span>
        @if (merchant().address; as address) {
          <span data-hook="merchant-address">
            @if (address.street_address; as street) {
              <span [innerHTML]="street | highlight: searchTerm()"></span>,<br />
            }
            <span [innerHTML]="address | address2ndLine | highlight: searchTerm()"></span>
          </span>
        }
        <ov-merchant-status [merchant]="merchant()" [fullStatus]="fullStatus()" />
      </span>
      <span class="ov-item-side">
        @if (merchant().distance_from_user; as miles) {
          <span data-hook="merchant-distance">{{ miles.toFixed(1) }} mi</span>
        }
        <ov-icon [path]="chevron" />
      </span>
    </button>
  `,
  styleUrls: ['./card.css', './merchant_search_item.css'],
})
export class MerchantSearchItem {
  readonly merchant = input.required<CardStore>();
  readonly searchTerm = input<string | null>('');
  readonly fullStatus = input(false, { transform: booleanAttribute });
  readonly isSelected = input(false, { transform: booleanAttribute });
  readonly selected = output<CardStore>();

  protected readonly chevron = mdiChevronRight;
  protected readonly typeIcon = computed(() => (merchantTypeIcon(this.merchant()) === 'fa-glass' ? mdiGlassCocktail : mdiStorefront));
}
