import { booleanAttribute, Component, inject, input, output } from '@angular/core';
import { type Id } from '../../platform/records/product_records';
import { phoneFormat } from '../../common/filters/text_filters';
import { MerchantService } from '../../common/merchants/merchant_service';
import { InfoPageComponent } from '../../elements/catalog/info_page/info_page';
import { storeAddressLine, type StoreInformation } from '../../elements/catalog/info_page/store_information';

/** A store's information for framed pages and the phone app. Phone and e-mail open by themselves; the host hears of it, too. */
@Component({
  selector: 'ov-store-info',
  imports: [InfoPageComponent],
  template: '<div><ov-info-page [shownMerchantId]="merchantId()" /></div>',
  styles: `
    :host {
      display: block;
      background: #fff;
    }
    :host(.ov-is-mobile) {
      padding: 8px;
      background: var(--ov-secondary, #f6f6f6);
    }
    div {
      padding: 16px;
      border-radius: 8px;
      background: #fff;
      color: #1f1f22;
    }
    :host(.ov-is-mobile) div {
      background: var(--ov-surface, #fff);
      color: inherit;
    }
  `,
  host: { '[class.ov-is-mobile]': 'isMobile()', '(click)': 'tellHost($event)' },
})
export class StoreInfo {
  private readonly merchants = inject(MerchantService);

  readonly merchantId = input.required<Id>();
  readonly isMobile = input(false, { transform: booleanAttribute });
  readonly mapClick = output<string>();
  /** Digits only. */
  readonly phoneClick = output<string>();
  readonly emailClick = output<string>();

  protected async tellHost({ target }: Event): Promise<void> {
    const line = (target as Element).closest('[data-hook="info-line"]');
    if (!line) return;
    const address = line.querySelector('a')?.getAttribute('href') ?? '';
    // The store is on show, so it has been loaded.
    const store = (await this.merchants.getMerchant(this.merchantId())) as StoreInformation;
    if (address.startsWith('tel:')) this.phoneClick.emit(phoneFormat(store.phone_number, true));
    else if (address.startsWith('mailto:')) this.emailClick.emit(store.display_email!);
    else this.mapClick.emit(storeAddressLine(store));
  }
}
