import { Component, input, output } from '@angular/core';
import { type CardStore } from '../../common/merchants/cards/card_store';
import { MerchantListItem } from '../../common/merchants/cards/merchant_list_item';

export type ListedCard = CardStore & { track_by_value: string };

/** Stores as pictures, one below the other. */
@Component({
  selector: 'ov-store-picker-list',
  imports: [MerchantListItem],
  template: `
    <ul>
      @for (store of merchants(); track store.track_by_value) {
        <li><ov-merchant-list-item [merchant]="store" (selected)="onMerchantSelection.emit(store)" /></li>
      }
    </ul>
  `,
  styles: `
    ul {
      display: grid;
      gap: 12px;
      margin: 0;
      padding: 0;
      list-style: none;
    }
    li {
      /* A chain may have hundreds of stores. */
      contain-intrinsic-size: auto 160px;
      content-visibility: auto;
    }
  `,
})
export class StorePickerList<Store extends ListedCard = ListedCard> {
  readonly merchants = input.required<readonly Store[]>();
  // the name that templates use
  readonly onMerchantSelection = output<Store>();
}
