import { Component, computed, input, output } from '@angular/core';
import { type CardStore } from './card_store';
import { MerchantStatus } from './merchant_status';

/** A store as a picture with its name. */
@Component({
  selector: 'ov-merchant-list-item',
  imports: [MerchantStatus],
  template: `
    <button type="button" (click)="selected.emit(merchant())">
      @if (picture(); as address) {
        <img alt="" loading="lazy" [src]="address" (error)="$any($event.target).remove()" />
      }
      <span class="ov-item-top">
        @if (merchant().distance_from_user; as miles) {
          <span data-hook="merchant-distance">{{ miles.toFixed(1) }} mi</span>
        }
        <ov-merchant-status [merchant]="merchant()" />
      </span>
      <span class="ov-item-name" data-hook="merchant-name">{{ merchant().name }}</span>
    </button>
  `,
  styleUrl: './merchant_list_item.css',
})
export class MerchantListItem {
  readonly merchant = input.required<CardStore>();
  readonly selected = output<CardStore>();
  protected readonly picture = computed(() => this.merchant().app_info?.feature_path);
}
