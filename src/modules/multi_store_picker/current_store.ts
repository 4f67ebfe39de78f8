import { Component, inject, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { Address2ndLinePipe } from '../../common/filters/pipes';
import { LoadFailed } from '../../common/loading/load_failed';
import { loaded } from '../../common/loading/loaded';
import { type Business } from '../../common/merchants/business';
import { MerchantStatus } from '../../common/merchants/cards/merchant_status';
import { MerchantService } from '../../common/merchants/merchant_service';
import { Spinner } from '../../common/ui/spinner';
import { type Id } from '../../platform/records/product_records';

/** What stands in place of an id while the shopper has no store. */
const NO_STORE = 'missing';

/** Names the store that the shopper buys from, and offers to change it. */
@Component({
  selector: 'ov-current-store',
  imports: [Address2ndLinePipe, LoadFailed, MatButton, MerchantStatus, Spinner],
  template: `
    <div id="multi-store-picker-current-store" class="ov-current-store">
      @if (store.value(); as merchant) {
        <h2>Shopping From:</h2>
        <div class="ov-current-place">
          <strong>{{ merchant.name }}</strong>
          <address>
            @if (merchant.address?.street_address; as street) {
              {{ street }},<br />
            }
            {{ merchant.address | address2ndLine }}
          </address>
        </div>
        <ov-merchant-status fullStatus [merchant]="merchant" />
      } @else if (store.state() !== 'failed') {
        <ov-spinner />
      }
      <ov-load-failed [of]="store">Your store could not be loaded.</ov-load-failed>
      @if (store.value() || store.state() === 'failed') {
        <button type="button" matButton="outlined" aria-label="Change the store" (click)="onChangeStore.emit(); $event.stopPropagation()">Change</button>
      }
    </div>
  `,
  styleUrl: './current_store.css',
})
export class CurrentStore {
  private readonly merchants = inject(MerchantService);

  readonly merchantId = input<Id | undefined>();
  // the name that templates use
  readonly onChangeStore = output();

  protected readonly store = loaded({
    for: () => (this.merchantId() === NO_STORE ? undefined : this.merchantId() || undefined),
    ask: async id => (await this.merchants.getMerchant(id)) as Business,
    keepsEarlier: true,
  });
}
