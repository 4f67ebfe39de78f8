import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { FrameHost } from '../../common/host/frame_host';
import { type PinPictures } from '../../common/maps/store_pins';
import { type ListedStore } from '../../common/merchants/stores_list_service';
import { ChosenStore } from '../../common/stores/chosen_store';
import { Themed } from '../../common/ui/theme/themed';
import { fromJson } from '../../common/ui/from_json';
import { BaseWidgetController } from '../../common/widget/base_widget_controller';
import { PageStates } from '../../common/widget/page_states';
import { WidgetHeader } from '../../common/widget/widget_header';
import { type PickerQuery } from './find_stores';
import { StorePicker } from './store_picker';

/** The stores that the page's address asks for: in a box over the merchant's page, or as a part of it. */
@Component({
  selector: 'ov-store-locator-page',
  imports: [StorePicker, WidgetHeader],
  hostDirectives: [Themed],
  template: `
    @if (widget.baseWidgetInitialized()) {
      @if (!isInline()) {
        <ov-widget-header title="Find a store near you" (closed)="widget.makeCall('closeUs')" />
      }
      @for (search of searches(); track search) {
        <ov-store-picker
          [type]="offerType()"
          [queryParams]="search.query"
          [merchantsIds]="search.merchantIds"
          [currentMerchantId]="select() && chosenId()"
          [onSelect]="select()"
          [markers]="markers()"
          [hasHeader]="!isInline()"
        />
      }
    }
  `,
  styles: `
    :host {
      position: relative;
      display: block;
      height: 100dvh;
    }
    /* The picker leaves room for it. */
    ov-widget-header {
      position: absolute;
      inset: 0 0 auto;
    }
  `,
})
export class StoreLocatorWidgetController {
  protected readonly widget = inject<BaseWidgetController<'StoreLocator'>>(BaseWidgetController);
  private readonly states = inject(PageStates);

  private readonly displayMode = linkedSignal(() => this.widget.getWidgetParam('display_mode') || 'modal');
  protected readonly isInline = computed(() => this.displayMode() === 'inline');
  protected readonly offerType = computed(() => (this.widget.getWidgetParam('offer_type') as string) || undefined);
  protected readonly markers = computed(() => this.widget.getWidgetParam('markers') as PinPictures | undefined);
  /** The search, one at most. Another address starts another one. */
  protected readonly searches = computed(() => {
    const { name, params } = this.states.current() ?? {};
    if (name !== 'widget.map') return [];
    return [{ query: fromJson<PickerQuery>(params!['query_params']), merchantIds: params!['merchant_ids']?.split(',') }];
  });
  /** The merchant's page decides what follows. */
  protected readonly select = computed(() => {
    if (this.offerType() !== 'merchants') return undefined;
    return ({ id, name, display_name }: ListedStore) => void this.widget.makeCall('setMerchant', { id, name, display_name });
  });
  protected readonly chosenId = signal<string | undefined>(undefined);

  /** The query as the widget said it last; the address has the one that counts. */
  readonly queryParams = signal<unknown>({});

  constructor() {
    this.widget.registerCall('setQueryParams', query => this.queryParams.set(query));
    this.widget.registerCall('setDisplayMode', mode => this.displayMode.set(mode));
    inject(FrameHost).lead({ checkout: () => void this.widget.makeCall('goToCheckout') });
    void inject(ChosenStore)
      .read()
      .then(id => this.chosenId.set(id || undefined));
    void this.widget.notifyReady();
  }
}
