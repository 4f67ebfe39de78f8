import { Component, computed, inject, signal } from '@angular/core';
import { Themed } from '../../common/ui/theme/themed';
import { BaseWidgetController } from '../../common/widget/base_widget_controller';
import { PageStates } from '../../common/widget/page_states';
import { reportHeightIfWanted } from '../../common/widget/report_height';
import { StoreInfo } from './store_info_view';

/** The store that the page's address names. */
@Component({
  selector: 'ov-store-info-page',
  imports: [StoreInfo],
  hostDirectives: [Themed],
  template: `
    @if (merchantId(); as id) {
      <ov-store-info
        [merchantId]="id"
        [isMobile]="isMobile()"
        (mapClick)="widget.makeCall('mapClicked', $event)"
        (phoneClick)="widget.makeCall('phoneClicked', $event)"
        (emailClick)="widget.makeCall('emailClicked', $event)"
      />
    }
  `,
  styles: ':host { display: block }',
})
export class StoreInfoWidgetController {
  protected readonly widget = inject<BaseWidgetController<'StoreInfo'>>(BaseWidgetController);
  private readonly states = inject(PageStates);
  protected readonly merchantId = computed(() => this.states.current()?.params['merchant_id']);
  protected readonly isMobile = signal(false);

  constructor() {
    this.widget.registerCall('setDesktop', isDesktop => this.isMobile.set(!isDesktop));
    reportHeightIfWanted();
    void this.widget.notifyReady();
  }
}
