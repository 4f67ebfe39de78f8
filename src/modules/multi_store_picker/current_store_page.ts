import { Component, computed, inject } from '@angular/core';
import { Themed } from '../../common/ui/theme/themed';
import { BaseWidgetController } from '../../common/widget/base_widget_controller';
import { PageStates } from '../../common/widget/page_states';
import { CurrentStore } from './current_store';

/** A strip on a chain's site: the store that the shopper buys from. */
@Component({
  selector: 'ov-current-store-page',
  imports: [CurrentStore],
  hostDirectives: [Themed],
  template: `<ov-current-store [merchantId]="merchantId()" (onChangeStore)="widget.makeCall('changeStore')" />`,
})
export class CurrentStorePage {
  protected readonly widget = inject<BaseWidgetController<'MultiStorePickerCurrentStore'>>(BaseWidgetController);
  private readonly states = inject(PageStates);
  protected readonly merchantId = computed(() => this.states.current()?.params['merchant_id']);

  constructor() {
    void this.widget.notifyReady();
  }
}
